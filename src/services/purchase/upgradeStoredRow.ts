import type { PaymentState } from './payments'

/**
 * Earlier versions of the app stored these fields and states under other names. Stored rows are dropped after a day, so
 * this file can be deleted a day after the last phone has updated.
 */
const FIELD_NAMES: Record<string, string> = {
  since: 'createdAt',
  closes: 'expiresAt',
  heard: 'resultReceivedAt',
  back: 'returnedAt',
  news: 'hasUnreadNotice',
  free: 'isFree',
  live: 'isFromLiveRoom',
  page: 'pageUrl',
  // of the product
  leaves: 'balanceAfterPurchase',
  first: 'isFirst',
}
const STATE_NAMES: Record<string, PaymentState> = {
  sent: 'submitted',
  choosing: 'choosingCard',
  doubtful: 'unknown',
  aside: 'inBackground',
}

function renameFields(stored: object): Record<string, unknown> {
  const entries = Object.entries(stored).map(([name, value]) => [FIELD_NAMES[name] ?? name, value])
  return Object.fromEntries(entries)
}

export function upgradeStoredRow<Row>(stored: object): Row {
  const row = renameFields(stored)
  if (row.product) row.product = renameFields(row.product)
  if (row.state) row.state = STATE_NAMES[String(row.state)] ?? row.state
  // Very early versions stored the number of an order as the server sends it, which may be a number.
  if (row.orderNo) row.orderNo = String(row.orderNo)
  return row as Row
}
