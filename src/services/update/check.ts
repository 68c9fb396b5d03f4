import type { Envelope } from '@/apis/http'
import { config } from '@/config'
import { isAndroid } from '@/platform/system'
import { appVersion } from '@/platform/runtime'
import { launch, type Release } from '@/services/launch'
import { device } from '@/store/device'
import { httpsAddress } from './address'

/** Asks once per launch whether a newer version is out. Nobody is told when that fails; the home tab offers what was found. */
export async function checkForUpdate(): Promise<void> {
  if (isAndroid()) device.downProgress = 0
  const found = await askServer().catch(() => undefined)
  const release = found && isAndroid() ? installable(found) : found
  launch.update = Boolean(release?.update)
  if (release?.update) launch.updateRes = release
}

/** Unsigned, and without a login: also a version too old for the signature gets its answer. */
async function askServer(): Promise<Release | undefined> {
  const { name, code } = await appVersion()
  const answer = await fetch(`${config.API}/member/getAppUpdateAddress`, {
    method: 'POST',
    headers: { 'content-type': 'application/x-www-form-urlencoded;charset=UTF-8' },
    body: new URLSearchParams({ code: String(code), codeName: name, source: isAndroid() ? 'A' : 'I' }).toString(),
  })
  const envelope = answer.status === 200 ? ((await answer.json()) as Envelope<Release> | null) : undefined
  return envelope?.code === 0 ? envelope.data : undefined
}

/** Android installs the package itself, so nothing but a clear yes and a safe address will do. */
function installable(release: Release): Release | undefined {
  const address = httpsAddress(release.address)
  return release.update === true && address ? { ...release, address } : undefined
}
