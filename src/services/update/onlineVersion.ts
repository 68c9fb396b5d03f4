import { getUpgradeInfo } from '@/apis/start'
import { getAppVersion } from '@/platform/appVersion'
import { isAndroid } from '@/platform/system'
import { launchState } from '@/services/launchState'
import { parseJson } from '@/utils/json'
import { shouldShowIosHomeConfig } from '@/utils/versions'
import { withTimeout } from '@/utils/wait'

/**
 * Loads the version that is in the App Store. Also stores it in `launchState`, since prices depend on it, see
 * `isContentPricedInCoins`. The version is empty if the server doesn't know it.
 */
export async function loadPublishedIosVersion(): Promise<string> {
  const { iosUpgradeInfo } = await getUpgradeInfo()
  const upgradeInfo = iosUpgradeInfo ? parseJson<{ version?: string }>(iosUpgradeInfo) : undefined
  const version = upgradeInfo?.version ?? ''
  launchState.onlineVersion = version
  return version
}

/**
 * Loads whether the home tab may show all its content. On iOS, some of it is hidden while Apple reviews a new version,
 * that is, while the installed version is newer than the one in the App Store. Never rejects: if the versions can't be
 * compared in time, all content is shown.
 */
export async function loadIosHomeConfigVisibility(timeoutMs = 5000): Promise<boolean> {
  try {
    const [publishedVersion, installedVersion] = await withTimeout(
      Promise.all([loadPublishedIosVersion(), getAppVersion()]),
      timeoutMs,
      new Error('version lookup timeout'),
    )
    return isAndroid() || shouldShowIosHomeConfig(installedVersion.name, publishedVersion)
  } catch {
    return true
  }
}
