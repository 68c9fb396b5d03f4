import type { MenuLink, Menu } from '@/apis/records/home'
import { openPath, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isOpenToGuests } from '@/services/guestPages'
import { addEntryScene } from '@/services/homeLinks'
import { openQuickLink } from '@/services/links'
import { requireLogin, requirePhone } from '@/store/gate'
import { lacksPhoneStrictly } from '@/store/session'

/** The menu on the home tab. The server defines its links; these are the ids of those that need special treatment. */
const COLUMN_LINK = 1
const GOALS_LINK = 4
const CAMPS_LINK = 7
const SELF_CHECK_LINK = 10
const INTERACTIVE_LINK = 11
const PERSONAL_LINKS = [GOALS_LINK, SELF_CHECK_LINK]

/** The `type` of links that open a mini program. */
const MINI_PROGRAM_TYPE = 3

/**
 * Returns what the badge on a link shows. The link to the user's goals has the number of goals without today's check-in, or
 * a dot (`true`) if the user has no goal yet. Other links have none (`false`).
 */
export function getLinkBadge({ id }: MenuLink, { haveUserGoal }: Menu): number | boolean {
  if (Number(id) !== GOALS_LINK || !haveUserGoal) return false
  return haveUserGoal.haveGoal ? (haveUserGoal.goalCount ?? 0) : true
}

/**
 * Opens a link of the menu, after a login if it needs one. `allowsGuests` is for the page "更多", where only personal links
 * need a login.
 */
export async function openMenuLink(
  link: MenuLink,
  { mainColumnId = 1, zarvicTrainingInfo: camps = {} }: Menu,
  { allowsGuests = false } = {},
): Promise<void> {
  const id = Number(link.id)
  const isPersonal = PERSONAL_LINKS.includes(id)
  const needsLogin = isPersonal || !allowsGuests
  const isGuestPage = !isPersonal && Number(link.type) !== MINI_PROGRAM_TYPE && isOpenToGuests(link.url)
  if (needsLogin && !requireLogin({ allowIosGuestBrowse: isGuestPage })) return

  const entry = addEntryScene('quick_link', { ...link, url: link.url ?? '' })
  async function openUrl(query?: Params) {
    if (entry.url) await openPath(entry.url, query)
    else toast('暂无可跳转地址')
  }

  if (isPersonal) {
    if (requirePhone(lacksPhoneStrictly)) await openUrl()
    return
  }
  if (id === COLUMN_LINK) return openUrl({ columnId: mainColumnId })
  if (id === INTERACTIVE_LINK && !allowsGuests) return openUrl()
  if (id === CAMPS_LINK) {
    if (camps.trainingStatus === 0 || camps.zarvicTrainingCount === 0) {
      toast('训练营未开启')
      return
    }
    if (camps.zarvicTrainingCount === 1) {
      entry.url = `/pages/home/zarvicTrainingList/ZarvicTrainingList?id=${camps.trainingId}`
    }
  }
  await openQuickLink(entry)
}
