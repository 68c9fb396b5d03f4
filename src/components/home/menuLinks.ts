/*
 * Opens a menu entry by its id. The login gate comes first, then the training entry scene is
 * marked and added to the address. A few ids have rules of their own and return early; the rest
 * end in `openQuickLink`, possibly with a changed address.
 */
import { openPath } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isOpenToGuests } from '@/services/guestPages'
import { openQuickLink } from '@/services/links'
import { appendTrainingEntryScene, markTrainingEntrySceneForTarget } from '@/services/trainingEntry'
import { passLogin, passPhone } from '@/store/gate'
import { lacksPhoneStrictly } from '@/store/session'

/** The home tab's menu: shortcuts that the server defines. */

export interface MenuLink {
  /** Which rule opens it, see below. */
  id: number | string
  name: string
  icon: string
  url?: string
  /** 3 for a mini program. */
  type?: number
  miniProgramAppId?: string
  miniProgramOriginalId?: string
  miniProgramPagePath?: string
  miniProgramEnvVersion?: string
}
export interface Camps { trainingStatus?: number; zarvicTrainingCount?: number; trainingId?: number | string }
export interface Menu {
  quickLinkVOList?: MenuLink[]
  zarvicTrainingInfo?: Camps
  /** The member's main column. */
  mainColumnId?: number
}

const COLUMN = 1, GOALS = 4, CAMPS = 7, SELF_CHECK = 10, INTERACTIVE = 11
const MINI_PROGRAM = 3
const SCENE = 'quick_link'

export async function openMenuLink(link: MenuLink, { mainColumnId = 1, zarvicTrainingInfo: camps = {} }: Menu): Promise<void> {
  // The id may arrive as a string, and "4" must match `GOALS` too.
  const id = Number(link.id), personal = id === GOALS || id === SELF_CHECK
  const forGuests = !personal && Number(link.type) !== MINI_PROGRAM && isOpenToGuests(link.url)
  if (!passLogin({ allowIosGuestBrowse: forGuests })) return
  markTrainingEntrySceneForTarget(link, SCENE)
  let url = appendTrainingEntryScene(link.url ?? '', SCENE)

  // These two also need a phone number. The return stands outside the check, so a refusal doesn't
  // fall through to the general opener.
  if (personal) {
    if (passPhone(lacksPhoneStrictly)) await openPath(url)
    return
  }
  if (id === COLUMN) return void (await openPath(url, { columnId: mainColumnId }))
  if (id === INTERACTIVE) return void (await openPath(url))
  if (id === CAMPS) {
    if (camps.trainingStatus === 0 || camps.zarvicTrainingCount === 0) return toast('训练营未开启')
    // A single camp with `trainingId` 12 gives an address ending in `?id=12`. With two camps, or
    // without camp data, the link keeps its own address.
    if (camps.zarvicTrainingCount === 1) url = `/pages/home/zarvicTrainingList/ZarvicTrainingList?id=${camps.trainingId}`
  }
  // `url` comes after the spread, otherwise the link's original address would win.
  await openQuickLink({ ...link, url, miniProgramPagePath: appendTrainingEntryScene(link.miniProgramPagePath ?? '', SCENE) })
}
