/*
 * Turns a report's name into a dashboard path on the portal and opens it framed for the user in
 * `state`.
 */
import type { Query } from "../core/portal";
import { state } from "../core/state";
import { OBJECT_SERVER_DOMAIN } from "../edition/addresses";
import { showPortalPage } from "./framed-page";

/** Shows one of the portal's reports on the signed-in student. */
export function showReportPage(name: string, title: string, query: Query = {}): void {
  const path = `/sites/${domainNameWithoutHTTP()}/dashboards/${name}.html`;
  // Spread first, `query` can't replace the student's id.
  showPortalPage(path, { ...query, user_id: state.OBJECT_USER_ID }, { title });
}

function domainNameWithoutHTTP(): string {
  return OBJECT_SERVER_DOMAIN.replace(/^.*\/\//, "");
}
