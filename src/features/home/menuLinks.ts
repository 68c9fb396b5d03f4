import { MENU_LINK_ID, MINI_PROGRAM_LINK_TYPE, type MenuLink, type Menu } from '@/apis/records/home'
import { openPath, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isOpenToGuests } from '@/services/guestPages'
import { addEntryScene } from '@/services/homeLinks'
import { openQuickLink } from '@/services/links'
import { requireLogin, requirePhone } from '@/store/gate'

/**
 * The links of the menu, which is shown on the home tab and on the page "更多". The server defines the links, but the app
 * has special rules for some ids.
 */

type MenuLocation = 'homeTab' | 'menuPage'

const DEFAULT_COLUMN_ID = 1

/**
 * Returns the count for the `Badge` of a link. Only the link to the user's goals has a badge: the number of goals that
 * the user hasn't checked in for today, or a dot (`true`) if the user has no goal yet.
 */
export function getLinkBadge({ id }: MenuLink, { haveUserGoal: goals }: Menu): number | true {
  if (Number(id) !== MENU_LINK_ID.GOALS || !goals) return 0
  return goals.haveGoal ? (goals.goalCount ?? 0) : true
}

export async function openMenuLink(link: MenuLink, menu: Menu, location: MenuLocation = 'homeTab'): Promise<void> {
  if (!requireLoginForLink(link, location)) return
  const entry = addEntryScene('quick_link', { ...link, url: link.url ?? '' })

  switch (Number(link.id)) {
    case MENU_LINK_ID.GOALS:
    case MENU_LINK_ID.SELF_CHECKS:
      if (requirePhone()) await openPage(entry.url)
      return
    case MENU_LINK_ID.COURSES:
      return openPage(entry.url, { columnId: menu.mainColumnId ?? DEFAULT_COLUMN_ID })
    case MENU_LINK_ID.INTERACTIVE_LEARNING:
      // On the home tab, this link can only lead to a page of the app. Quick links can also open web pages.
      return location === 'homeTab' ? openPage(entry.url) : openQuickLink(entry)
    case MENU_LINK_ID.CAMPS:
      return openCamps(entry, menu)
    default:
      return openQuickLink(entry)
  }
}

/** Returns whether the link may be opened. Otherwise this function has opened the login page. */
function requireLoginForLink({ id, type, url }: MenuLink, location: MenuLocation): boolean {
  const linkId = Number(id)
  const isPersonal = linkId === MENU_LINK_ID.GOALS || linkId === MENU_LINK_ID.SELF_CHECKS
  if (isPersonal) return requireLogin()
  if (location === 'menuPage') return true
  const isMiniProgram = Number(type) === MINI_PROGRAM_LINK_TYPE
  return requireLogin({ allowIosGuestBrowse: !isMiniProgram && isOpenToGuests(url) })
}

async function openPage(url: string, query?: Params) {
  if (url) await openPath(url, query)
  else toast('暂无可跳转地址')
}

async function openCamps(entry: MenuLink, { zarvicTrainingInfo: camps = {} }: Menu) {
  const { trainingStatus, zarvicTrainingCount, trainingId } = camps
  if (trainingStatus === 0 || zarvicTrainingCount === 0) {
    toast('训练营未开启')
    return
  }
  if (zarvicTrainingCount === 1) {
    await openQuickLink({ ...entry, url: `/pages/home/zarvicTrainingList/ZarvicTrainingList?id=${trainingId}` })
    return
  }
  await openQuickLink(entry)
}
