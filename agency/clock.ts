// The back-end speaks local date-time texts: "YYYY-MM-DD HH:mm:ss".

const two = (value: number) => String(value).padStart(2, '0')

/**
 * `Date` counts months from zero, hence the 1. The padding lets these texts be compared with < and
 * >, as other files do.
 */
export const day = (date: Date) =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`

export const stamp = (date: Date) =>
  `${day(date)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`

/**
 * Days past the end of a month roll over: 31 January plus 1 gives 1 February.
 */
export function daysFromToday(days: number, time = '00:00') {
  const [hours, minutes] = time.split(':').map(Number)
  const now = new Date()
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, hours, minutes)
}

export const minutesFromNow = (minutes: number) => new Date(Date.now() + minutes * 60_000)
