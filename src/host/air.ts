/**
 * What phones in a browser say to the relay that stands for the air between them. A sender opens a hot spot, gets its
 * secret, polls for questions and answers them. A receiver joins a hot spot, gets a pass, and asks.
 *
 * Over HTTP each is a POST to "/air/". The header "air" holds all but `data` as URL-encoded JSON, both ways, and the
 * body holds `data`.
 */
export interface AirRequest {
  operation: "open" | "close" | "members" | "poll" | "answer" | "list" | "join" | "leave" | "ask";
  /** The sender's secret or the receiver's pass. */
  key?: string;
  /** The hot spot to open or to join. */
  device?: string;
  /** Of "ask": path and query on the sender's server, and the first byte that is wanted. */
  address?: string;
  from?: number;
  /** Of "answer": the question's id, and what its asker gets. */
  id?: string;
  status?: number;
  file?: AirFile;
  data?: AirData;
}

export interface AirReply {
  /** 403: an unknown key, 502: the hot spot is out of reach, 504: it didn't answer; else as in HTTP. */
  status: number;
  file?: AirFile;
  /** A secret, a pass, a list as JSON, or a piece of the file. */
  data?: AirData;
}

type AirData = string | Uint8Array<ArrayBuffer>;

/** The file of which a reply brings a piece. */
interface AirFile {
  /** Where the sender keeps it. */
  path: string;
  size: number;
  /** Media type. */
  type: string;
}

/** What a poll brings a list of. */
export interface AirQuestion {
  id: string;
  /** The asker's. */
  pass: string;
  address: string;
  from: number;
}
