import { shallowReactive } from 'vue'
import { getNavigationBar, saveMemberCid as sendMemberCid } from '@/apis/start'
import { CIRCLE_TAB, showTabItem } from '@/navigation'
import { pushClientId } from '@/platform/push'
import { storage } from '@/platform/storage'
import { isLoggedIn } from '@/store/session'
import { getAllTime } from '@/utils/dates'

export interface Release {
  update: unknown
  /** Android: the package. iOS: the store. */
  address: string
}

/** What the start-up finds out, as the answers come. */
export const launch = shallowReactive({
  /** A newer version is out: `updateRes` says where. Nothing until the server has been asked. */
  update: undefined as boolean | undefined,
  updateRes: {} as Partial<Release>,
  /** The iOS version in the store: nothing until the server has answered, empty where it names none. */
  onlineVersion: undefined as string | undefined,
  /** Whether the iOS home tab shows what depends on the version. Never rejects. */
  iosHomeConfigVisibilityPromise: Promise.resolve(true),
})

/** What the server said last about the learning circle. */
const CIRCLE_OPEN = 'learningCircleOpen'

export function showCircle(open: boolean) {
  storage.set(CIRCLE_OPEN, open)
  showTabItem(CIRCLE_TAB, open)
}

/** Shows the learning circle's tab while the server has it open. A lost answer changes nothing, also not at the start. */
export async function circleOpen(): Promise<void> {
  const found = await getNavigationBar().catch(() => undefined)
  if (found !== undefined) showCircle(Boolean(found?.learningCircle))
  else if (storage.get(CIRCLE_OPEN)) showTabItem(CIRCLE_TAB, true)
}

/** The home tab's pop-up pictures: what was shown today, which day that is, and how often the app was launched. */
export const popupRecords = { shown: 'newPopupPicturesList', day: 'homePopupDate', launches: 'appPopupOpenTimes' }

export function forgetYesterday() {
  const day = storage.get<string>(popupRecords.day)
  if (day && getAllTime() > day) Object.values(popupRecords).forEach((key) => storage.remove(key))
}

/** Counts the day's launches; the home tab chooses its pop-up by them. */
export function frequency() {
  forgetYesterday()
  storage.set(popupRecords.launches, (Number(storage.get(popupRecords.launches)) || 0) + 1)
}

/** Tells the server how push messages reach this member's phone. Without an id the push service is asked for it. */
export async function saveMemberCid(id?: string): Promise<void> {
  if (!isLoggedIn()) return
  const userCid = id ?? (await pushClientId().catch(() => ''))
  if (userCid) await sendMemberCid({ userCid }).catch(() => undefined)
}
