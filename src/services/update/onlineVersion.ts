import { getUpgradeInfo } from '@/apis/start'
import { getAppVersion } from '@/platform/appVersion'
import { isAndroid } from '@/platform/system'
import { launchState } from '@/services/launchState'
import { parseJson } from '@/utils/json'
import { shouldShowIosHomeConfig } from '@/utils/versions'
import { withTimeout } from '@/utils/wait'

/**
 * Loads the iOS version that is in the store. Also stores it in `launchState`, since
 * prices depend on it, see `isContentPricedInCoins`.
 */
export async function loadPublishedVersion(): Promise<string> {
  const { iosUpgradeInfo } = await getUpgradeInfo()
  const upgradeInfo = iosUpgradeInfo ? parseJson<{ version?: string }>(iosUpgradeInfo) : undefined
  const version = upgradeInfo?.version ?? ''
  launchState.onlineVersion = version
  return version
}

/**
 * Whether the home tab shows the content that depends on the version. It is hidden on iOS while the installed
 * version is newer than the one in the store, because Apple is still reviewing it. Never rejects: if the versions
 * can't be compared, the content is shown.
 */
export async function isIosHomeConfigVisible(timeoutMs = 5000): Promise<boolean> {
  try {
    if (isAndroid()) {
      await loadPublishedVersion() // only stores the version
      return true
    }
    const [publishedVersion, installedVersion] = await withTimeout(
      Promise.all([loadPublishedVersion(), getAppVersion()]),
      timeoutMs,
      new Error('version lookup timeout'),
    )
    return shouldShowIosHomeConfig(installedVersion.name, publishedVersion)
  } catch {
    return true
  }
}
