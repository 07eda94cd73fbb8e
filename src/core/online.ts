import { INTERNET_ERROR } from "../edition/messages";
import { alert } from "./dialogs";

/** The action for times with a network; without one a tap tells that it is needed. */
export function whenOnline(run: () => void): () => void {
  return () => (Platform.getNetworkState() ? run() : alert(INTERNET_ERROR));
}
