/**
 * The links of the menu, which is shown on the home tab and on the page "更多" (`menuPage`). The server defines the
 * links, but the app has special rules for some ids.
 */

import { MENU_LINK_ID, MINI_PROGRAM_LINK_TYPE, type MenuLink, type Menu } from '@/apis/records/home'
import { openPath, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isOpenToGuests } from '@/services/guestPages'
import { addEntryScene } from '@/services/homeLinks'
import { openQuickLink } from '@/services/links'
import { requireLogin, requirePhone } from '@/store/gate'

type MenuLocation = 'homeTab' | 'menuPage'

/** For menus without a `mainColumnId`. */
const DEFAULT_COLUMN_ID = 1

/** Links to pages with the user's own data. They require a login and a phone number, wherever they are. */
const PERSONAL_LINK_IDS: number[] = [MENU_LINK_ID.GOALS, MENU_LINK_ID.SELF_CHECKS]

/**
 * Returns the count for the `Badge` of a link. Only the link to the user's goals has a badge: the number of goals that
 * the user hasn't checked in for today, or a dot (`true`) if the user has no goal yet.
 */
export function getLinkBadge({ id }: MenuLink, { haveUserGoal: goals }: Menu): number | true {
  if (Number(id) !== MENU_LINK_ID.GOALS || !goals) return 0
  return goals.haveGoal ? (goals.goalCount ?? 0) : true
}

export async function openMenuLink(link: MenuLink, menu: Menu, location: MenuLocation = 'homeTab'): Promise<void> {
  if (!requireAccess(link, location)) return
  // If the link leads to a training, an order placed there will tell the server that the user came from the menu.
  const trackedLink = addEntryScene('quick_link', { ...link, url: link.url ?? '' })
  switch (Number(link.id)) {
    case MENU_LINK_ID.GOALS:
    case MENU_LINK_ID.SELF_CHECKS:
      return openPage(trackedLink.url)
    case MENU_LINK_ID.COURSES:
      return openPage(trackedLink.url, { columnId: menu.mainColumnId ?? DEFAULT_COLUMN_ID })
    case MENU_LINK_ID.INTERACTIVE_LEARNING:
      // The home tab treats this link as a path in the app. The menu page also accepts the address of a web page.
      return location === 'homeTab' ? openPage(trackedLink.url) : openQuickLink(trackedLink)
    case MENU_LINK_ID.CAMPS:
      return openCamps(trackedLink, menu)
    default:
      return openQuickLink(trackedLink)
  }
}

/** Returns whether the user may open the link. If not, this asks the user to log in or to add a phone number. */
function requireAccess({ id, type, url }: MenuLink, location: MenuLocation): boolean {
  if (PERSONAL_LINK_IDS.includes(Number(id))) return requireLogin() && requirePhone()
  // The menu page leaves it to the opened page to ask for a login.
  if (location === 'menuPage') return true
  const isMiniProgram = Number(type) === MINI_PROGRAM_LINK_TYPE
  return requireLogin({ allowIosGuestBrowse: !isMiniProgram && isOpenToGuests(url) })
}

async function openPage(url: string, query?: Params) {
  if (url) await openPath(url, query)
  else toast('暂无可跳转地址')
}

/** Opens the only training camp, or the list of camps if there are several. */
async function openCamps(link: MenuLink, menu: Menu) {
  const { trainingStatus, zarvicTrainingCount: campCount, trainingId: campId } = menu.zarvicTrainingInfo ?? {}
  const isClosed = trainingStatus === 0 || campCount === 0
  if (isClosed) {
    toast('训练营未开启')
  } else if (campCount === 1) {
    await openQuickLink({ ...link, url: `/pages/home/zarvicTrainingList/ZarvicTrainingList?id=${campId}` })
  } else {
    await openQuickLink(link)
  }
}
