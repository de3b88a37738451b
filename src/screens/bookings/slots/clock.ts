/** A time of day as clocks show it: "08:30" of "08:30:00". */
export const clock = (time: string | null | undefined) => time?.slice(0, 5) ?? '';
