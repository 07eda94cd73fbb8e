const drawings = import.meta.glob<string>("./pictures/*.svg", { eager: true, query: "?no-inline", import: "default" });

const otherNames: Record<string, string> = {
  about_us: "logo",
  noimageavailable: "no-image",
  user_default: "profile-image",
};

/**
 * The picture drawn for an address that records and constants carry: "../images/weekly-activity.png", or just
 * "weekly-activity". Any other address stays as it is.
 */
export function picture(address: string): string {
  const name = nameOf(address);
  return drawings[`./pictures/${otherNames[name] ?? name}.svg`] ?? address;
}

/** The class of the icon drawn for an address: "icon-schedule" for "../images/schedule.png". */
export function iconclass(address: string): string {
  return `icon-${nameOf(address)}`;
}

/** "schedule" of "../images/schedule.png". */
function nameOf(address: string): string {
  return address.slice(address.lastIndexOf("/") + 1).replace(/\.\w+$/, "");
}
