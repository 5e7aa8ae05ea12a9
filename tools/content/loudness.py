"""How loud a sound is to the ear, by EBU R 128, and how to make it louder without clipping. Sounds are samples from -1 to 1, 48000 a second."""
import functools

import numpy

RATE = 48000
# What the ear makes of each pitch: the head lifts high ones, deep ones count less. Each a fraction of two polynomials.
HEAD = (1.53512485958697, -2.69169618940638, 1.19839281085285), (1, -1.69065929318241, .73248077421585)
DEEP = (1, -2, 1), (1, -1.99004745483398, .99007225036621)


def room_for(samples):
    """Powers of two are quick to take apart."""
    return 1 << int(numpy.ceil(numpy.log2(len(samples))))


@functools.lru_cache
def ear(size):
    turn = numpy.exp(-1j * numpy.linspace(0, numpy.pi, size // 2 + 1))
    return numpy.prod([numpy.polyval(above[::-1], turn) / numpy.polyval(below[::-1], turn) for above, below in (HEAD, DEEP)], 0)


def loudness(samples):
    """In LUFS."""
    samples = numpy.concatenate([samples, numpy.zeros(RATE // 2)])
    size = room_for(samples)
    heard = numpy.fft.irfft(numpy.fft.rfft(samples, size) * ear(size))[:len(samples)]
    tenths = (heard[:len(heard) // 4800 * 4800].reshape(-1, 4800) ** 2).mean(1)
    energy = numpy.convolve(tenths, numpy.ones(4) / 4, "valid")     # of each 0.4 s
    def level_of(energy): return 10 * numpy.log10(energy + 1e-12) - .691
    energy = energy[level_of(energy) > -70]
    return level_of(energy[level_of(energy) > level_of(energy.mean()) - 10].mean()) if len(energy) else -70


def peak(samples):
    """In dB, between the samples, too."""
    size = room_for(samples)
    return 20 * numpy.log10(abs(numpy.fft.irfft(numpy.fft.rfft(samples, size), 4 * size)).max() * 4 + 1e-9)


def limited(samples, highest):
    """What would be higher is turned down, gently: from 5 ms before until 5 ms after."""
    reach = 256
    gain = numpy.pad(numpy.minimum(1, highest / numpy.maximum(abs(samples), 1e-9)), reach, constant_values=1)
    for step in (1 << power for power in range(8)):                 # the lowest of all 256 from here on
        gain[:-step] = numpy.minimum(gain[:-step], gain[step:])
    sums = numpy.cumsum(numpy.concatenate([[0], gain]))
    smooth = (sums[reach:] - sums[:-reach]) / reach
    return samples * smooth[1:len(samples) + 1]


def at_level(samples, wanted, highest):
    """As loud as wanted, in LUFS; what the limit takes away is given back."""
    gain = wanted - loudness(samples)
    for _ in range(12):
        louder = limited(samples * 10 ** (gain / 20), highest)
        missing = wanted - loudness(louder)
        if abs(missing) < .1:
            break
        gain += missing * 1.3
    return louder
