/*
 * Gives each test its own portal: a separate server process with its own data file and port, whose
 * address becomes the base address of the browser. The server is started before the test, can be
 * restarted by it, and is stopped afterwards.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync } from "node:fs";
import { test as base } from "@playwright/test";

interface OwnPortal {
  address: string;
  restart(): Promise<void>;
}

/** Every journey gets a portal that no other one changes. */
export const test = base.extend<{ portal: OwnPortal }>({
  // biome-ignore lint/correctness/noEmptyPattern: a fixture names what it needs by this pattern
  portal: async ({}, use, { outputDir }) => {
    mkdirSync(outputDir, { recursive: true });
    const data = `${outputDir}/portal-data.json`;
    // Port "0" lets the system pick a free one, so tests can run side by side.
    let running = await startPortal("0", data);
    const { address } = running;
    await use({
      address,
      async restart() {
        await running.stop();
        // Same port and data file as before, so open pages still reach the portal and find their
        // records.
        running = await startPortal(new URL(address).port, data);
      },
    });
    await running.stop();
  },
  baseURL: ({ portal }, use) => use(portal.address),
});

async function startPortal(PORT: string, PORTAL_DATA: string) {
  const env = { ...process.env, PORT, PACKAGE_PORT: "0", PORTAL_DATA, PORTAL_FAULTS: "1" };
  const server = spawn(process.execPath, ["dist/server.js"], { env, stdio: ["ignore", "pipe", "inherit"] });
  const address = await new Promise<string>((found, failed) => {
    // A match holds one string, the address, which settles the promise. Later matches and the exit
    // handler then change nothing.
    server.stdout.on("data", (line) => /http:\/\/localhost:\d+/.exec(String(line))?.forEach(found));
    server.on("exit", () => failed(new Error("the portal did not start")));
  });
  // Waits for the exit, so that the port is free again for a restart.
  return { address, stop: async () => server.kill() && (await once(server, "exit")) };
}
