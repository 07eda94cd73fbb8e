import type { AirQuestion, AirReply } from "../../src/host/air";
import { type AirLine, listOf, textOf } from "./air-line";
import type { SharedFiles } from "./shared-files";

/** Milliseconds before a relay that has failed is tried again. */
const REST = 1000;

/** The hot spot of a sending phone. It is open from its making until `close`. */
export class HotSpot {
  private key = "";
  private isClosed = false;

  constructor(
    private readonly air: AirLine,
    private readonly device: string,
    private readonly shared: SharedFiles,
  ) {
    this.open();
  }

  members(): unknown[] {
    return listOf(this.air.now({ operation: "members", key: this.key }));
  }

  close(): void {
    this.isClosed = true;
    this.air.now({ operation: "close", key: this.key });
  }

  private open(): void {
    const reply = this.air.now({ operation: "open", device: this.device });
    if (reply.status === 200) this.key = textOf(reply);
    this.poll();
  }

  private poll(): void {
    this.air.send({ operation: "poll", key: this.key }, (reply) => {
      if (this.isClosed) return;
      if (reply.status === 200) this.poll();
      else setTimeout(() => this.recover(reply), REST);
      for (const question of listOf<AirQuestion>(reply)) this.answer(question);
    });
  }

  /** A relay that was restarted knows the hot spot no more. */
  private recover({ status }: AirReply): void {
    if (this.isClosed) return;
    if (status === 403) this.open();
    else this.poll();
  }

  private answer(question: AirQuestion): void {
    const post = (reply: AirReply): void =>
      this.air.send({ ...reply, operation: "answer", key: this.key, id: question.id });
    const reply = this.shared.answer(question);
    if (reply instanceof Promise) void reply.then(post);
    else post(reply);
  }
}
