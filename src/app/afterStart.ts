import { userFiring } from '@/apis/start'
import { config } from '@/config'
import { topPage } from '@/navigation'
import { isPackagedApp } from '@/platform/bridge'
import { toast } from '@/platform/feedback'
import { releaseLocalFile, setFileOwnerProvider } from '@/platform/files'
import { onConnectionChange } from '@/platform/network'
import { lockOrientation } from '@/platform/orientation'
import { getSystemInfo, isAndroid } from '@/platform/system'
import { circleOpen } from '@/services/circleTab'
import { hasWithdrawnConsent } from '@/services/consent'
import { saveMemberCid } from '@/services/pushId'
import { checkForUpdate } from '@/services/update/check'
import { loadIosHomeConfigVisibility } from '@/services/update/onlineVersion'
import { device } from '@/store/device'
import { runWhenIdle } from '@/utils/wait'
import { handleBackKey } from './backKey'
import { runForegroundTasks } from './foreground'
import { resizeForKeyboard } from './keyboardResize'
import { handlePushMessages } from './pushMessages'
import { showSlowRequests } from './slowRequests'

/**
 * Finishes the start of the app with everything that the first page doesn't need. `isUsualFirstPage` is false if a
 * route in the address bar has replaced the usual first page.
 */
export function finishStart(firstPageOpened: Promise<unknown>, isUsualFirstPage: boolean) {
  handleBackKey()
  resizeForKeyboard()
  showSlowRequests()
  showLostConnection()
  releaseFilesWithTheirPage()
  if (matchMedia('(pointer: fine)').matches) import('@/platform/browser/mouseDragging').catch(() => undefined)
  handlePushMessages(isUsualFirstPage ? firstPageOpened : undefined)

  // Nobody waits for these requests. Each of them handles its own errors.
  userFiring().catch(() => undefined)
  // On iOS, `start.ts` has already requested this, because the home tab waits for the response.
  if (isAndroid()) void loadIosHomeConfigVisibility()
  void circleOpen()
  if (!hasWithdrawnConsent()) void saveMemberCid()
  void checkForUpdate()

  void setOrientation()
  runWhenIdle(preloadDialogs)
  runForegroundTasks(firstPageOpened)
}

function showLostConnection() {
  onConnectionChange((isConnected) => {
    device.isConnected = isConnected
    if (!isConnected) toast('请检查网络后重试', 2000)
  })
}

/** Makes the page on top the owner of the files that are requested. They are released when that page closes. */
function releaseFilesWithTheirPage() {
  setFileOwnerProvider(() => {
    const page = topPage.value
    return page && { addFile: (path) => page.handlers.unload.add(() => releaseLocalFile(path)) }
  })
}

/**
 * Loads the dialogs that any tap may open. Later their files may be gone from the server, after an update of the app.
 */
function preloadDialogs() {
  import('./PhonePrompt.vue').catch(() => undefined)
  if (!isPackagedApp()) import('./MockAppSheets.vue').catch(() => undefined)
}

/** The app is used upright, except on the large screens that the settings name. */
async function setOrientation() {
  const { system } = await getSystemInfo()
  const rotatingSystem = config.freeRotationSystem
  const mayRotate = Boolean(rotatingSystem) && system.includes(rotatingSystem)
  await lockOrientation(mayRotate ? 'any' : 'portrait-primary')
}
