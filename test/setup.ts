// Runs before each test file. The phone must be there before the app's modules load: constants are read from it.
import { beforeEach } from "vitest";
import { startPhone } from "./phone";

startPhone();
beforeEach(startPhone);
