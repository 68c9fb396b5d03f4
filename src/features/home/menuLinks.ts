import type { MenuLink, Menu } from '@/apis/records/home'
import { openPath, type Params } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isOpenToGuests } from '@/services/guestPages'
import { comingFrom } from '@/services/homeLinks'
import { openQuickLink } from '@/services/links'
import { passLogin, passPhone } from '@/store/gate'
import { lacksPhoneStrictly } from '@/store/session'

/** The home tab's menu: shortcuts that the server defines. */

const COLUMN = 1
const GOALS = 4
const CAMPS = 7
const SELF_CHECK = 10
const INTERACTIVE = 11
const MINI_PROGRAM = 3

/** The small targets show how many wait for today's check-in, or a dot that invites to the first. */
export function badgeOf({ id }: MenuLink, { haveUserGoal }: Menu): number | boolean {
  if (Number(id) !== GOALS || !haveUserGoal) return false
  return haveUserGoal.haveGoal ? (haveUserGoal.goalCount ?? 0) : true
}

/** `guestsWelcome`: as under "更多", where only the personal links ask for a login. */
export async function openMenuLink(
  link: MenuLink,
  { mainColumnId = 1, zarvicTrainingInfo: camps = {} }: Menu,
  { guestsWelcome = false } = {},
): Promise<void> {
  const id = Number(link.id)
  const personal = id === GOALS || id === SELF_CHECK
  const forGuests = !personal && Number(link.type) !== MINI_PROGRAM && isOpenToGuests(link.url)
  if ((personal || !guestsWelcome) && !passLogin({ allowIosGuestBrowse: forGuests })) return
  const entry = comingFrom('quick_link', { ...link, url: link.url ?? '' })
  const { url } = entry
  const open = async (query?: Params) => (url ? openPath(url, query) : toast('暂无可跳转地址'))

  if (personal) {
    if (passPhone(lacksPhoneStrictly)) await open()
  } else if (id === COLUMN) await open({ columnId: mainColumnId })
  else if (id === INTERACTIVE && !guestsWelcome) await open()
  else if (id === CAMPS && (camps.trainingStatus === 0 || camps.zarvicTrainingCount === 0)) toast('训练营未开启')
  else if (id === CAMPS && camps.zarvicTrainingCount === 1)
    await openQuickLink({ ...entry, url: `/pages/home/zarvicTrainingList/ZarvicTrainingList?id=${camps.trainingId}` })
  else await openQuickLink(entry)
}
