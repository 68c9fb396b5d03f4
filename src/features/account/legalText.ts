import type { Route } from '@/navigation'
import { AGREEMENT } from '@/services/agreements'

interface Shown {
  type: number
  /** Another text may be named in the query. */
  open?: boolean
  titles?: Record<number, string>
}
const shown: Record<string, Shown> = {
  'pages/agreement/agreement': { type: AGREEMENT.service },
  'pages/privacy/privacy': { type: AGREEMENT.registration, open: true },
  'pages/newPrivacy/NewPrivacy': {
    type: AGREEMENT.privacy,
    open: true,
    titles: { [AGREEMENT.privacy]: '隐私协议', [AGREEMENT.qualifications]: '平台资质' },
  },
  'pages/profile/logoutRule/LogoutRule': { type: AGREEMENT.deregistration },
  'pages/disclaimers/Disclaimers': { type: AGREEMENT.disclaimer },
}

/** Which text a legal page shows, and under what title. */
export function legalText({ path, query }: Route) {
  const { type: own, open, titles } = shown[path]
  const type = (open && Number(query.type)) || own
  return { type, title: titles?.[type] ?? '' }
}
