import type { Route } from '@/navigation'
import { AGREEMENT } from '@/services/agreements'
import type { CodeOf } from '@/utils/codes'

interface LegalPage {
  /** The text that the page shows. */
  defaultType: CodeOf<typeof AGREEMENT>
  /** Whether the parameter `type` in the page's query can select another text. */
  acceptsType?: boolean
  /**
   * The titles of the page, by text. For other texts, the title bar is empty, because the text begins with its title.
   */
  titles?: Record<number, string>
}

/** The pages by their routes. */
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

/** Returns which text a legal page shows, and the title of the page. */
export function getLegalText({ path, query }: Route): { type: number; title: string } {
  const { defaultType, acceptsType, titles = {} } = LEGAL_PAGES[path]
  const requestedType = Number(query.type)
  const type = acceptsType && requestedType ? requestedType : defaultType
  return { type, title: titles[type] ?? '' }
}
