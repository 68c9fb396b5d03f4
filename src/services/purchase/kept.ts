import { customRef } from 'vue'
import { storage } from '@/platform/storage'
import { MONEY, userId } from '@/store/session'
import type { Payment } from './pending'

/** By then the member has seen for themselves what became of it, or has asked the service. */
const LASTS_MS = 24 * 3600_000

/** Payments that mustn't be made a second time. They stand in storage with their owner, past page, app and login. */
export function keptPayments(name: string) {
  const key = MONEY + name
  const all = customRef<Payment[]>((track, trigger) => ({
    get() {
      track()
      return (storage.get<Payment[]>(key) ?? []).filter(({ since }) => Date.now() - since < LASTS_MS)
    },
    set(payments) {
      storage.set(key, payments)
      trigger()
    },
  }))
  const others = ({ orderNo, since }: Payment) =>
    all.value.filter((one) => one.orderNo !== orderNo || one.since !== since)
  return {
    mine: () => all.value.filter(({ owner }) => owner === userId()),
    add(payment: Payment) {
      all.value = [...others(payment), payment]
    },
    remove(payment: Payment) {
      all.value = others(payment)
    },
  }
}
