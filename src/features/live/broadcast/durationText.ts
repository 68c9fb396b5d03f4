/** A unit carries over only beyond 60, so an hour reads "60分0秒". */
export function durationText(length = 0): string {
  const carry = (count: number) => (count > 60 ? [Math.floor(count / 60), count % 60] : [0, count])
  const [allMinutes, seconds] = carry(Math.trunc(length))
  const [hours, minutes] = carry(allMinutes)
  return `${hours ? `${hours}小时` : ''}${minutes ? `${minutes}分` : ''}${seconds}秒`
}
