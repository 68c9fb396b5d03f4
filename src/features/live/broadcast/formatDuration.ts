/**
 * Formats a number of seconds, such as "1小时2分3秒". Exactly 60 of a unit are not converted, so 3600 seconds are "60分0秒".
 */
export function formatDuration(totalSeconds = 0): string {
  const [totalMinutes, seconds] = splitUnit(Math.trunc(totalSeconds))
  const [hours, minutes] = splitUnit(totalMinutes)
  const hoursText = hours ? `${hours}小时` : ''
  const minutesText = minutes ? `${minutes}分` : ''
  return `${hoursText}${minutesText}${seconds}秒`
}

/** Splits seconds into minutes and seconds, or minutes into hours and minutes. */
const splitUnit = (count: number) => (count > 60 ? [Math.floor(count / 60), count % 60] : [0, count])
