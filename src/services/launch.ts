import { shallowReactive } from 'vue'
import { getNavigationBar, saveMemberCid as sendMemberCid } from '@/apis/start'
import { CIRCLE_TAB_INDEX, setTabVisible } from '@/navigation'
import { getPushClientId } from '@/platform/push'
import { storage } from '@/platform/storage'
import { isLoggedIn } from '@/store/session'
import { getAllTime } from '@/utils/dates'

/** The server's information about a newer version of the app. */
export interface Release {
  update: unknown
  /** On Android the address of the package, on iOS that of the store. */
  address: string
}

/** What the app asks the server once per start. */
export const launchState = shallowReactive({
  /** Whether there is a newer version, described by `updateRes`. `undefined` until the server has responded. */
  update: undefined as boolean | undefined,
  updateRes: {} as Partial<Release>,
  /** The iOS version in the store. `undefined` until the server has responded, and empty if it names none. */
  onlineVersion: undefined as string | undefined,
  /** Whether the iOS home tab shows what depends on the version. Never rejects. */
  iosHomeConfigVisibilityPromise: Promise.resolve(true),
})

/** Storage key: whether the learning circle was open when the server last responded. */
const CIRCLE_OPEN_KEY = 'learningCircleOpen'

export function setCircleTabVisible(isVisible: boolean) {
  storage.set(CIRCLE_OPEN_KEY, isVisible)
  setTabVisible(CIRCLE_TAB_INDEX, isVisible)
}

/** Shows the tab of the learning circle if the server says that the circle is open. If the request fails, the last response counts. */
export async function circleOpen(): Promise<void> {
  const navigationBar = await getNavigationBar().catch(() => undefined)
  if (navigationBar !== undefined) setCircleTabVisible(Boolean(navigationBar?.learningCircle))
  else if (storage.get(CIRCLE_OPEN_KEY)) setTabVisible(CIRCLE_TAB_INDEX, true)
}

/** Storage keys for the home tab's pop-up pictures: those shown today, the day that this refers to, and the number of starts. */
export const POPUP_STORAGE_KEYS = { shown: 'newPopupPicturesList', day: 'homePopupDate', launches: 'appPopupOpenTimes' }

export function clearOutdatedPopupRecords() {
  const day = storage.get<string>(POPUP_STORAGE_KEYS.day)
  if (day && getAllTime() > day) Object.values(POPUP_STORAGE_KEYS).forEach((key) => storage.remove(key))
}

/** Counts how often the app was started today. The home tab shows one pop-up picture per start. */
export function frequency() {
  clearOutdatedPopupRecords()
  const launchCount = Number(storage.get(POPUP_STORAGE_KEYS.launches)) || 0
  storage.set(POPUP_STORAGE_KEYS.launches, launchCount + 1)
}

/** Tells the server the id by which push messages reach this phone. Without an `id`, it is requested from the push service. */
export async function saveMemberCid(id?: string): Promise<void> {
  if (!isLoggedIn()) return
  const userCid = id ?? (await getPushClientId().catch(() => ''))
  if (userCid) await sendMemberCid({ userCid }).catch(() => undefined)
}
