import { customRef } from 'vue'
import { storage } from '@/platform/storage'
import type { Method } from '@/services/payCodes'
import type { PayQuery } from '@/services/payQuery'
import { MONEY, userId } from '@/store/session'
import type { PayTarget, Product, Purpose } from './types'

/** One product that somebody is paying for, or has paid for. */
export interface Payment extends PayQuery {
  /** When it began. It tells payments apart: not all have an order. */
  since: number
  owner?: number
  state: State
  purpose: Purpose
  product: Product
  /** Empty where coins pay, which make no order. */
  orderNo: string
  orderId?: number | string
  method: Method
  /** Coins or beans covered it. */
  free?: boolean
  target: PayTarget
  /** The address of the page that pays. */
  page: string
  live?: boolean
  /** When its order closes, where that is known. */
  closes?: number
  /** When its channel has said how it ended. */
  heard?: number
  /** When the member was first back without anybody knowing. Later returns count only before the same thing is sold again. */
  back?: number
  /** The shell has to tell how it stands, since no page can, and the member hasn't read it yet. */
  news?: boolean
}

export type State = 'new' | 'sent' | 'choosing' | 'paying' | 'doubtful' | 'aside' | 'paid' | 'confirmed' | 'unpaid'

/** By then the member has seen for themselves what became of it, or has asked the service. */
const KEPT_MS = 24 * 3600_000

/** What mustn't be paid or ordered a second time. It stands in storage with its owner, past page, app and login. */
export function keptList<T extends { owner?: number; since: number; orderNo?: string }>(name: string) {
  const key = MONEY + name
  const all = customRef<T[]>((track, trigger) => ({
    get() {
      track()
      const rows = (storage.get<T[]>(key) ?? []).filter(({ since }) => Date.now() - since < KEPT_MS)
      // Builds before this one kept the number as the server sends it.
      return rows.map((row) => ({ ...row, orderNo: row.orderNo && String(row.orderNo) }))
    },
    set(rows) {
      storage.set(key, rows)
      trigger()
    },
  }))
  const others = ({ owner, since }: T) => all.value.filter((one) => one.owner !== owner || one.since !== since)
  return {
    all: () => all.value,
    mine: () => all.value.filter(({ owner }) => owner === userId()),
    put(row: T) {
      all.value = [...others(row), row]
    },
    remove(row: T) {
      all.value = others(row)
    },
  }
}

export const records = keptList<Payment>('payments')
/** Those of the member who is logged in. */
export const payments = records.mine

/** Whether there is any that the shell looks after, since its page may be gone. Only then the start loads more than this file. */
export const needShell = () => payments().some(({ state, news }) => news || !['confirmed', 'unpaid'].includes(state))
