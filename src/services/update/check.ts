import type { Envelope } from '@/apis/http'
import { config } from '@/config'
import { getAppVersion } from '@/platform/appVersion'
import { isAndroid } from '@/platform/system'
import { launchState, type Release } from '@/services/launchState'
import { parseHttpsUrl } from './address'

/** Asks the server for a newer version, which the home tab then offers. Called once per start. Errors are ignored. */
export async function checkForUpdate(): Promise<void> {
  const latestRelease = await fetchRelease().catch(() => undefined)
  const release = latestRelease && isAndroid() ? toInstallable(latestRelease) : latestRelease
  launchState.update = Boolean(release?.update)
  if (release?.update) launchState.updateRes = release
}

/**
 * Asks the server for the latest version. Doesn't use the request layer, because the server must also answer versions
 * that are too old to sign their requests correctly.
 */
async function fetchRelease(): Promise<Release | undefined> {
  const { name, code } = await getAppVersion()
  const fields = new URLSearchParams({ code: String(code), codeName: name, source: isAndroid() ? 'A' : 'I' })
  const response = await fetch(`${config.API}/member/getAppUpdateAddress`, {
    method: 'POST',
    headers: { 'content-type': 'application/x-www-form-urlencoded;charset=UTF-8' },
    body: fields.toString(),
  })
  if (response.status !== 200) return undefined
  const envelope = (await response.json()) as Envelope<Release> | null
  return envelope?.code === 0 ? envelope.data : undefined
}

/**
 * Returns the release if the app may install it, or `undefined`. On Android the app installs the package itself, so it
 * insists on a clear `true` and an HTTPS address.
 */
function toInstallable(release: Release): Release | undefined {
  const address = parseHttpsUrl(release.address)
  return release.update === true && address ? { ...release, address } : undefined
}
