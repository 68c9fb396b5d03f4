import { userFiring } from '@/apis/start'
import { config } from '@/config'
import { topPage } from '@/navigation'
import { bridge } from '@/platform/bridge'
import { toast } from '@/platform/feedback'
import { onFileKept, releaseFile } from '@/platform/files'
import { onNetwork } from '@/platform/network'
import { lockOrientation } from '@/platform/orientation'
import { isAndroid, systemInfo } from '@/platform/system'
import { awaitsConsent } from '@/services/consent'
import { circleOpen, saveMemberCid } from '@/services/launch'
import { checkForUpdate } from '@/services/update/check'
import { iosHomeConfigVisible } from '@/services/update/onlineVersion'
import { device } from '@/store/device'
import { whenIdle } from '@/utils/wait'
import { followBackKey } from './backKey'
import { watchForeground } from './foreground'
import { makeRoomForKeyboard } from './keyboardRoom'
import { followPushes } from './pushes'
import { showSlowTaps } from './slowTaps'

/** The part of the launch that the first page doesn't need; `routed` says that the start-up chose that page. */
export function afterStart(opened: Promise<unknown>, routed: boolean) {
  userFiring().catch(() => undefined)
  // On iOS the home tab waits for this answer, so the start has asked already.
  if (isAndroid()) void iosHomeConfigVisible()
  void circleOpen()
  void chooseOrientation()
  if (!awaitsConsent()) void saveMemberCid()
  followBackKey()
  if (matchMedia('(pointer: fine)').matches) import('@/platform/mouseDrags').catch(() => undefined)
  makeRoomForKeyboard()
  showSlowTaps()
  onFileKept(() => {
    const page = topPage.value
    return (path) => page?.handlers.unload.add(() => releaseFile(path))
  })
  followPushes(routed ? opened : undefined)
  onNetwork((connected) => {
    device.isConnected = connected
    if (!connected) toast('请检查网络后重试', 2000)
  })
  void checkForUpdate()
  whenIdle(fetchShell)
  watchForeground(opened)
}

/** What the shell answers a tap with. A new build may have taken these files away by then. */
function fetchShell() {
  import('./PhonePrompt.vue').catch(() => undefined)
  if (!bridge()) import('./StandInSheets.vue').catch(() => undefined)
}

/** Upright, but for the large screens that the settings name. */
async function chooseOrientation() {
  const { system } = await systemInfo()
  const free = config.freeRotationSystem
  await lockOrientation(free && system.includes(free) ? 'any' : 'portrait-primary')
}
