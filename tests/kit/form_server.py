"""form_server.py CERTIFICATE COUNT: says its port, and answers so many forms with what came in and the code that the address names."""
import http.server
import ssl
import sys


class Echo(http.server.BaseHTTPRequestHandler):
    def do_POST(self):
        form = self.rfile.read(int(self.headers["Content-Length"]))
        self.send_response(int(self.path[1:]))
        self.end_headers()
        self.wfile.write(form)

    def log_message(self, *words):
        pass


server = http.server.HTTPServer(("localhost", 0), Echo)
context = ssl.SSLContext(ssl.PROTOCOL_TLS_SERVER)
context.load_cert_chain(sys.argv[1])
server.socket = context.wrap_socket(server.socket, server_side=True)
print(server.server_port, flush=True)
for _ in range(int(sys.argv[2])):
    server.handle_request()
