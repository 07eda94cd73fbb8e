import { INTERNET_ERROR } from "../edition/messages";
import { alert } from "./dialogs";

/** Runs if there is a network, else tells that it is needed. */
export function ifOnline(run: () => void): void {
  if (Platform.getNetworkState()) run();
  else alert(INTERNET_ERROR);
}

/** The same as the action of a tap. */
export function whenOnline(run: () => void): () => void {
  return () => ifOnline(run);
}
