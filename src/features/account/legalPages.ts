import type { Route } from '@/navigation'
import { AGREEMENT } from '@/services/agreements'

interface LegalPage {
  /** The text that the page shows by default: one of `AGREEMENT`. */
  defaultType: number
  /** The query parameter `type` can choose another text. */
  acceptsType?: boolean
  /** The page's title for each text. Texts without one contain their own title. */
  titles?: Record<number, string>
}

const LEGAL_PAGES: Record<string, LegalPage> = {
  'pages/agreement/agreement': { defaultType: AGREEMENT.service },
  'pages/privacy/privacy': { defaultType: AGREEMENT.registration, acceptsType: true },
  'pages/newPrivacy/NewPrivacy': {
    defaultType: AGREEMENT.privacy,
    acceptsType: true,
    titles: { [AGREEMENT.privacy]: '隐私协议', [AGREEMENT.qualifications]: '平台资质' },
  },
  'pages/profile/logoutRule/LogoutRule': { defaultType: AGREEMENT.accountDeletion },
  'pages/disclaimers/Disclaimers': { defaultType: AGREEMENT.disclaimer },
}

/** Returns which text a legal page shows, and the page's title. */
export function getLegalText({ path, query }: Route) {
  const { defaultType, acceptsType, titles } = LEGAL_PAGES[path]
  const requestedType = acceptsType ? Number(query.type) : 0
  const type = requestedType || defaultType
  return { type, title: titles?.[type] ?? '' }
}
