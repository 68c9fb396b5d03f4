import { userFiring } from '@/apis/start'
import { config } from '@/config'
import { toast } from '@/platform/feedback'
import { onNetwork } from '@/platform/network'
import { lockOrientation } from '@/platform/orientation'
import { systemInfo } from '@/platform/system'
import { circleOpen, saveMemberCid } from '@/services/launch'
import { checkForUpdate } from '@/services/update/check'
import { device } from '@/store/device'
import { followBackKey } from './backKey'
import { watchForeground } from './foreground'
import { followPushes } from './pushes'

/** The part of the launch that the first page doesn't need; `routed` says that the start-up chose that page. */
export function afterStart(opened: Promise<unknown>, routed: boolean) {
  userFiring().catch(() => undefined)
  void circleOpen()
  void chooseOrientation()
  void saveMemberCid()
  followBackKey()
  followPushes(routed ? opened : undefined)
  onNetwork((connected) => {
    device.isConnected = connected
    if (!connected) toast('请检查网络后重试', 2000)
  })
  void checkForUpdate()
  watchForeground(opened, routed)
}

/** Upright, but for the large screens that the settings name. */
async function chooseOrientation() {
  const { system } = await systemInfo()
  const free = config.freeRotationSystem
  await lockOrientation(free && system.includes(free) ? 'any' : 'portrait-primary')
}
