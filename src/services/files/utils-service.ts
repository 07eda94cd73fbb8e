/** The "Utils" service: text files outside the phone's store. */
export class UtilsService {
  /** Calls back with the file's text. A failure only logs the `Message` of its reply. */
  getDataFromExternalFileSystem(address: string, callback: (text: string) => void): void {
    const request = new XMLHttpRequest();
    request.open("GET", address);
    request.setRequestHeader("Content-Type", "text/plain");
    request.addEventListener("loadend", () => {
      if (request.status >= 200 && request.status < 300) callback(request.responseText);
      else logMessage(request.responseText);
    });
    request.send();
  }
}

function logMessage(reply: string): void {
  try {
    console.log(JSON.parse(reply).Message);
  } catch {
    // A reply that is no JSON has no message.
  }
}
