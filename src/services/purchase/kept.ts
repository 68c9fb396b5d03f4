import { customRef } from 'vue'
import { storage } from '@/platform/storage'
import { MONEY, userId } from '@/store/session'

/** By then the member has seen for themselves what became of it, or has asked the service. */
const LASTS_MS = 24 * 3600_000

interface Kept {
  owner?: number
  since: number
}

/** Payments that mustn't be made a second time. They stand in storage with their owner, past page, app and login. */
export function keptPayments<T extends Kept>(name: string) {
  const key = MONEY + name
  const all = customRef<T[]>((track, trigger) => ({
    get() {
      track()
      return (storage.get<T[]>(key) ?? []).filter(({ since }) => Date.now() - since < LASTS_MS)
    },
    set(payments) {
      storage.set(key, payments)
      trigger()
    },
  }))
  const others = ({ owner, since }: T) => all.value.filter((one) => one.owner !== owner || one.since !== since)
  return {
    mine: () => all.value.filter(({ owner }) => owner === userId()),
    add(payment: T) {
      all.value = [...others(payment), payment]
    },
    remove(payment: T) {
      all.value = others(payment)
    },
  }
}
