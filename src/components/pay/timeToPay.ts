import { ORDER_CLOSED } from '@/services/purchase'

/** The time left to pay for an order, as `2分5秒`. With `showsHours`, an hour or more is written as `1时2分5秒`. */
export function formatTimeToPay(secondsLeft: number, showsHours = false): string {
  if (secondsLeft <= 0) return ORDER_CLOSED
  const minutes = Math.floor(secondsLeft / 60)
  const seconds = `${secondsLeft % 60}秒`
  if (!showsHours || minutes < 60) return `${minutes}分${seconds}`
  return `${Math.floor(minutes / 60)}时${minutes % 60}分${seconds}`
}
