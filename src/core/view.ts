import { alert } from "./dialogs";
import { renderTemplate } from "./templates";

/** The base of every screen; `P` is what it is opened with. */
export class View<P = void> {
  render(_params: P): void {
    alert("This method needs to be overridden with your own implementation");
  }

  renderTemplate(templatename: string, context: unknown, wrapper: string, replace?: boolean): void {
    renderTemplate(templatename, context, wrapper, replace);
  }

  /** The student goes elsewhere, not back: ends what still runs. */
  leave(): void {}

  onBack(): unknown {
    alert("You need override this method");
    return undefined;
  }
}
