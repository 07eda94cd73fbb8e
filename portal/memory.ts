/** Where the portal keeps its memory between two runs. */
export interface Shelf {
  read(): string | undefined;
  write(text: string): void;
}

/** Name of a thing to those of its fields that have changed. */
type Changes = Record<string, Record<string, unknown>>;

/**
 * What outlives a restart of the portal. Only fields that differ from how they began are kept, so the rest still follows
 * the sample school, whose dates move with the clock.
 */
export class Memory {
  private written: string;
  private readonly recalled: Changes;
  private readonly things = new Map<string, { thing: object; first: Map<string, string> }>();
  private readonly shared = new Map<string, { value: unknown }>();

  constructor(private readonly shelf?: Shelf) {
    this.written = shelf?.read() ?? "{}";
    this.recalled = JSON.parse(this.written);
  }

  /** Gives a thing the changes of earlier runs, and keeps those to come. Its fields hold JSON values. */
  follow<Thing extends object>(name: string, thing: Thing): Thing {
    if (!this.shelf) return thing;
    const first = new Map(Object.entries(thing).map(([field, value]) => [field, JSON.stringify(value)]));
    this.things.set(name, { thing, first });
    return Object.assign(thing, this.recalled[name]);
  }

  /** The one list or record of this name, to be changed in place. */
  kept<Value extends object>(name: string, first: () => Value): Value {
    const holder = this.shared.get(name) ?? this.follow(name, { value: structuredClone(first()) });
    this.shared.set(name, holder);
    return holder.value as Value;
  }

  /** Writes what has changed, if anything has. */
  save(): void {
    if (!this.shelf) return;
    // What nobody has asked for in this run stays as it was.
    const changes = { ...this.recalled };
    for (const [name, { thing, first }] of this.things) {
      const changed = Object.entries(thing).filter(([field, value]) => JSON.stringify(value) !== first.get(field));
      changes[name] = Object.fromEntries(changed);
    }
    const text = JSON.stringify(changes);
    if (text !== this.written) this.shelf.write(text);
    this.written = text;
  }
}
