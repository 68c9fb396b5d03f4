/** Formats a number of seconds, such as "1小时2分3秒". Exactly 60 of a unit aren't converted, so an hour is "60分0秒". */
export function formatDuration(totalSeconds = 0): string {
  const [totalMinutes, seconds] = splitUnit(Math.trunc(totalSeconds))
  const [hours, minutes] = splitUnit(totalMinutes)
  return `${hours ? `${hours}小时` : ''}${minutes ? `${minutes}分` : ''}${seconds}秒`
}

/** Splits a number of seconds or minutes into the next larger unit and the rest. */
const splitUnit = (count: number) => (count > 60 ? [Math.floor(count / 60), count % 60] : [0, count])
