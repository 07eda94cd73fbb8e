import { openMessage } from "./dialogs";
import { logFailure } from "./log";
import { type PortalAnswer, readReply } from "./portal";
import { sleep } from "./progress";

/** Milliseconds before each further attempt. */
const PAUSE = 5000;
/** Attempts after which the user is asked whether to go on; the first round has one more. */
const ATTEMPTS = 100;

/**
 * Repeats a request that the portal has answered with 103: it is still preparing the reply. Nothing when
 * the user has given up. `onAnswered` runs whenever he has been asked: the question takes the phone's wait dialog away.
 */
export async function retry<T>(url: string, onAnswered?: () => void): Promise<PortalAnswer<T> | undefined> {
  console.log(`retrying for url - ${url}`);
  try {
    let attempts = ATTEMPTS + 1;
    do {
      for (let attempt = 0; attempt < attempts; attempt++) {
        await sleep(PAUSE);
        const answer = readReply<T>(Platform.makeHttpGetCall(url));
        console.log(answer.status);
        if (answer.status === 200) return answer;
      }
      attempts = ATTEMPTS;
    } while (await wantsToGoOn().finally(onAnswered));
  } catch (failure) {
    logFailure(`retry failed for url - ${url}`, failure);
  }
  return undefined;
}

function wantsToGoOn(): Promise<boolean> {
  // The phone's wait dialog would cover the question.
  Client.removeDialog();
  return new Promise((answer) => {
    openMessage("Unable to continue after multiple attempts to connect, do you want to retry again?", {
      buttons: [
        { text: "OK", run: () => answer(true) },
        { text: "Cancel", quiet: true },
      ],
      // The button's own answer comes right after this step, and the first answer counts.
      onGone: () => queueMicrotask(() => answer(false)),
    });
  });
}
