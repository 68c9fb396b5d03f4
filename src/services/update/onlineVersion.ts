import { getUpgradeInfo } from '@/apis/start'
import { appVersion } from '@/platform/runtime'
import { isAndroid } from '@/platform/system'
import { launch } from '@/services/launch'
import { readJson } from '@/utils/json'
import { shouldShowIosHomeConfig } from '@/utils/versions'
import { withTimeout } from '@/utils/wait'

/** The iOS version that is out in the store; also kept for the purchase pages. */
export async function askOnlineVersion(): Promise<string> {
  const { iosUpgradeInfo } = await getUpgradeInfo()
  const { version = '' } = (iosUpgradeInfo && readJson<{ version?: string }>(iosUpgradeInfo)) || {}
  launch.onlineVersion = version
  return version
}

/**
 * Whether the home tab shows what depends on the version: not while an iOS build newer than the store's is under review.
 * Never rejects; a doubt shows it.
 */
export async function iosHomeConfigVisible(patience = 5000): Promise<boolean> {
  try {
    const online = askOnlineVersion()
    if (isAndroid()) return await online.then(() => true)
    const [published, installed] = await withTimeout(
      Promise.all([online, appVersion()]),
      patience,
      new Error('version lookup timeout'),
    )
    return shouldShowIosHomeConfig(installed.name, published)
  } catch {
    return true
  }
}
