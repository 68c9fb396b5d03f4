import { RequestError } from '@/apis/http'
import { useLater } from '@/habits'
import { replace, switchTab, type Route } from '@/navigation'
import { toast } from '@/platform/feedback'

/** Why a page isn't shown: it is said, and the home tab follows after `ms`; or another page takes its place at once. */
export type Hindrance = { words: string; ms: number } | { words: string; instead: Route }

/** For a record's load: `throw turnAway(hindrance)` sends the member on, and the record is never drawn. */
export function useTurnAway() {
  const later = useLater()
  return (hindrance: Hindrance) => {
    if ('instead' in hindrance) later(0, () => replace(hindrance.instead.path, hindrance.instead.query))
    else {
      toast(hindrance.words)
      later(hindrance.ms, () => switchTab('pages/index/Index'))
    }
    return new RequestError(hindrance.words, { told: true })
  }
}
