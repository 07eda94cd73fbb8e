import { spawn } from "node:child_process";
import { test as shared } from "./app";

/** For a journey that counts on a student's points and results: it gets a portal that no other one changes. */
export const test = shared.extend({
  // biome-ignore lint/correctness/noEmptyPattern: a fixture names what it needs by this pattern
  baseURL: async ({}, use) => {
    const env = { ...process.env, PORT: "0", PORTAL_FAULTS: "1" };
    const server = spawn(process.execPath, ["dist/server.js"], { env, stdio: ["ignore", "pipe", "inherit"] });
    const address = await new Promise<string>((found, failed) => {
      server.stdout.on("data", (line) => /http:\/\/localhost:\d+/.exec(String(line))?.forEach(found));
      server.on("exit", () => failed(new Error("the portal did not start")));
    });
    await use(address);
    server.kill();
  },
});
