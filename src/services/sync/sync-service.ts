/** The "Sync" service: what the phone's background requests bring is applied here. */
export class SyncService {
  /** Called whenever a screen opens. The phone's own sync keeps the store up to date, so there is nothing to fetch. */
  setTimer(): void {}
}
