import "./activities.css";

const CHOICES = [
  { value: "", text: "All" },
  { value: "0", text: "Not Submitted" },
  { value: "1", text: "Submitted" },
];

/** The context of the partial "status_filter". */
export function statusFilter(id: string, chosen: string) {
  return { id, choices: CHOICES.map((choice) => ({ ...choice, isChosen: choice.value === chosen })) };
}

/** Such as "05/03/2024", of a time in Unix seconds; "" without one. */
export function dayText(seconds: string | number | undefined): string {
  return seconds ? new Date(Number(seconds) * 1000).toLocaleDateString("en-GB") : "";
}
