import { CLOSED } from '@/services/purchase'

/** The time left to pay: `2分5秒`, and with `hours` from an hour on `1时2分5秒`. */
export function payWindowText(left: number, hours = false): string {
  if (left <= 0) return CLOSED
  const minutes = Math.floor(left / 60)
  const head = hours && minutes >= 60 ? `${Math.floor(minutes / 60)}时${minutes % 60}` : minutes
  return `${head}分${left % 60}秒`
}
