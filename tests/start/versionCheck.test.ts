import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { launchState } from '@/services/launchState'
import { checkForUpdate } from '@/services/update/check'
import { loadIosHomeConfigVisibility } from '@/services/update/onlineVersion'
import { stubNativeBridge } from '../support/nativeBridge'

const OLDER_VERSION = '4.4.477'
const INSTALLED_VERSION = '4.4.478'
const NEWER_VERSION = '4.4.479'

const stubPhone = (os: 'android' | 'ios') =>
  stubNativeBridge({ os, results: { appVersion: { name: INSTALLED_VERSION, code: 578 } } })

const stubResponse = (data: unknown, { status = 200, code = 0 } = {}) =>
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => Response.json({ code, msg: '', data }, { status })),
  )

describe('checkForUpdate', () => {
  beforeEach(() => {
    Object.assign(launchState, { update: false, updateRes: {} })
  })

  test.each([
    { os: 'android', release: { update: true, address: ' HTTPS://a.cn/x.apk ' }, address: 'HTTPS://a.cn/x.apk' },
    { os: 'ios', release: { update: 1, address: 'itms-apps://a.cn' }, address: 'itms-apps://a.cn' },
  ] as const)('offers the version $release on $os', async ({ os, release, address }) => {
    stubPhone(os)
    stubResponse(release)
    await checkForUpdate()
    expect(launchState.update).toBe(true)
    expect(launchState.updateRes.address).toBe(address)
  })

  test.each([
    // On Android the app installs the package itself, so it insists on HTTPS, and on `true` instead of 1.
    { os: 'android', release: { update: true, address: 'http://a.cn/x.apk' } },
    { os: 'android', release: { update: 1, address: 'https://a.cn/x.apk' } },
    { os: 'ios', release: { update: false, address: '' } },
    { os: 'ios', release: null },
  ] as const)('offers nothing for the response $release on $os', async ({ os, release }) => {
    stubPhone(os)
    stubResponse(release)
    await checkForUpdate()
    expect(launchState.update).toBe(false)
    expect(launchState.updateRes.address).toBeUndefined()
  })

  test.each([
    { case: 'is down', failure: { status: 500 } },
    { case: 'rejects the request', failure: { code: 1 } },
  ])('offers nothing if the server $case', async ({ failure }) => {
    stubPhone('ios')
    stubResponse({ update: true, address: 'itms-apps://a.cn' }, failure)
    await checkForUpdate()
    expect(launchState.update).toBe(false)
  })

  test('sends the request without a signature, so that versions with an outdated signature can update', async () => {
    stubPhone('ios')
    stubResponse(null)
    await checkForUpdate()
    expect(fetch).toHaveBeenCalledExactlyOnceWith(
      expect.stringContaining('/member/getAppUpdateAddress'),
      expect.objectContaining({ body: `code=578&codeName=${INSTALLED_VERSION}&source=I` }),
    )
  })
})

/**
 * While Apple reviews a version, it isn't in the App Store yet. Until then, the home tab of this version hides what the
 * server has configured for iOS.
 */
describe('loadIosHomeConfigVisibility', () => {
  afterEach(() => vi.useRealTimers())
  const createUpgradeInfo = (version: string) => JSON.stringify({ version })

  test.each([
    { os: 'ios', case: 'an older version', iosUpgradeInfo: createUpgradeInfo(OLDER_VERSION), isVisible: false },
    { os: 'ios', case: 'this version', iosUpgradeInfo: createUpgradeInfo(INSTALLED_VERSION), isVisible: true },
    { os: 'ios', case: 'a newer version', iosUpgradeInfo: createUpgradeInfo(NEWER_VERSION), isVisible: true },
    { os: 'ios', case: 'an unknown version', iosUpgradeInfo: '', isVisible: true },
    { os: 'ios', case: 'an unreadable version', iosUpgradeInfo: '{', isVisible: true },
    { os: 'android', case: 'an older version', iosUpgradeInfo: createUpgradeInfo(OLDER_VERSION), isVisible: true },
  ] as const)('returns $isVisible on $os if $case is published', async ({ os, iosUpgradeInfo, isVisible }) => {
    stubPhone(os)
    stubResponse({ iosUpgradeInfo })
    expect(await loadIosHomeConfigVisibility()).toBe(isVisible)
  })

  test('returns true if the server takes longer than five seconds', async () => {
    vi.useFakeTimers()
    stubPhone('ios')
    vi.stubGlobal('fetch', () => new Promise(() => {}))
    const onResult = vi.fn()
    void loadIosHomeConfigVisibility().then(onResult)
    await vi.advanceTimersByTimeAsync(4999)
    expect(onResult).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(onResult).toHaveBeenCalledWith(true)
  })
})
