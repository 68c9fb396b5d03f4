import { reportAppStart } from '@/apis/start'
import { config } from '@/config'
import { topPage } from '@/navigation'
import { isPackagedApp } from '@/platform/bridge'
import { toast } from '@/platform/feedback'
import { releaseLocalFile, setFileOwnerProvider } from '@/platform/files'
import { onConnectionChange } from '@/platform/network'
import { lockOrientation } from '@/platform/orientation'
import { getSystemInfo, isAndroid } from '@/platform/system'
import { updateCircleTab } from '@/services/circleTab'
import { hasWithdrawnConsent } from '@/services/consent'
import { saveMemberCid as sendPushId } from '@/services/pushId'
import { checkForUpdate } from '@/services/update/check'
import { loadPublishedIosVersion } from '@/services/update/onlineVersion'
import { device } from '@/store/device'
import { runWhenIdle } from '@/utils/wait'
import { listenForBackKey } from './backKey'
import { runForegroundTasks } from './foreground'
import { makeRoomForKeyboard } from './keyboardResize'
import { listenForPushMessages } from './pushMessages'
import { showProgressOfSlowRequests } from './slowRequests'

/**
 * Finishes the start of the app with everything that the first page doesn't need. `hasRequestedRoute` tells whether a
 * route in the address bar has replaced the usual first page.
 */
export function finishStart(firstPageOpened: Promise<unknown>, hasRequestedRoute: boolean) {
  listenForBackKey()
  makeRoomForKeyboard()
  showProgressOfSlowRequests()
  watchConnection()
  releaseFilesWithTheirPage()
  loadMouseDragging()
  listenForPushMessages(firstPageOpened, hasRequestedRoute)

  // Nothing waits for these requests, and the app works without their responses.
  reportAppStart().catch(() => undefined)
  // On iOS, `start.ts` has already sent this request, because the home tab waits for the response.
  if (isAndroid()) loadPublishedIosVersion().catch(() => undefined)
  void updateCircleTab()
  if (!hasWithdrawnConsent()) void sendPushId()
  void checkForUpdate()

  void setScreenOrientation()
  runWhenIdle(preloadDialogs)
  runForegroundTasks(firstPageOpened)
}

/** Stores whether the phone is online, and tells the user when the connection is lost. */
function watchConnection() {
  onConnectionChange((isConnected) => {
    device.isConnected = isConnected
    if (!isConnected) toast('请检查网络后重试', 2000)
  })
}

/** Releases each local file when the page closes that was on top when the file was requested. */
function releaseFilesWithTheirPage() {
  setFileOwnerProvider(() => {
    const page = topPage.value
    if (!page) return undefined
    return {
      addFile(path) {
        // The page may have closed while the user was picking the file.
        if (page.view.isClosed) releaseLocalFile(path)
        else page.handlers.unload.add(() => releaseLocalFile(path))
      },
    }
  })
}

/** Lets users with a mouse drag what scrolls sideways. */
function loadMouseDragging() {
  const hasMouse = matchMedia('(pointer: fine)').matches
  if (hasMouse) import('@/platform/browser/mouseDragging').catch(() => undefined)
}

/** Loads the dialogs that any tap may open. An update of the app may remove their files from the server later. */
function preloadDialogs() {
  import('./PhonePrompt.vue').catch(() => undefined)
  if (!isPackagedApp()) import('./MockAppSheets.vue').catch(() => undefined)
}

/** Keeps the screen upright. On the operating system that `config.freeRotationSystem` names, if any, it may rotate. */
async function setScreenOrientation() {
  const { system } = await getSystemInfo()
  const rotatingSystem = config.freeRotationSystem
  const mayRotate = rotatingSystem !== '' && system.includes(rotatingSystem)
  await lockOrientation(mayRotate ? 'any' : 'portrait-primary')
}
