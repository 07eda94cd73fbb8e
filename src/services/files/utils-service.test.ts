/*
 * Checks the file reader over real HTTP, with a local server that knows one path and answers GET
 * requests for others with 404.
 */
import { once } from "node:events";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { expect, onTestFinished, test, vi } from "vitest";
import { UtilsService } from "./utils-service";

test("a file's text comes back; a failure only logs its message", async () => {
  const server = createServer(({ url, method }, reply) => {
    const isMissing = method === "GET" && url !== "/file";
    // The page has another origin than the server; without this header the request would fail and
    // its text stay unreadable.
    reply.writeHead(isMissing ? 404 : 200, { "Access-Control-Allow-Origin": "*" });
    reply.end(isMissing ? `{"Message":"Gone"}` : "Hello");
  }).listen(0, "127.0.0.1");
  onTestFinished(() => void server.close());
  // Port 0 lets the system choose, so the address is known only from here on.
  await once(server, "listening");
  const [callback, log] = [vi.fn(), vi.spyOn(console, "log").mockReturnValue()];
  for (const path of ["/file", "/other"]) {
    const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}${path}`;
    new UtilsService().getDataFromExternalFileSystem(address, callback);
  }
  await vi.waitFor(() => expect([callback.mock.calls, log.mock.calls]).toEqual([[["Hello"]], [["Gone"]]]));
});
