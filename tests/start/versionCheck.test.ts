/** How the app finds out whether there is a newer version, and whether its own version is already published. */

import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { launchState } from '@/services/launchState'
import { checkForUpdate } from '@/services/update/check'
import { loadIosHomeConfigVisibility } from '@/services/update/onlineVersion'
import { stubNativeBridge } from '../support/nativeBridge'

const OLDER_VERSION = '4.4.477'
const INSTALLED_VERSION = '4.4.478'
const NEWER_VERSION = '4.4.479'
const INSTALLED_BUILD = 578

const stubPhone = (os: 'android' | 'ios') =>
  stubNativeBridge({ os, results: { appVersion: { name: INSTALLED_VERSION, code: INSTALLED_BUILD } } })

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
    {
      case: 'spaces around the address, and capital letters in it',
      os: 'android',
      release: { update: true, address: ' HTTPS://a.cn/x.apk ' },
      address: 'HTTPS://a.cn/x.apk',
    },
    {
      case: '1 instead of `true`',
      os: 'ios',
      release: { update: 1, address: 'itms-apps://a.cn' },
      address: 'itms-apps://a.cn',
    },
  ] as const)('on $os, the app offers a new version if the response has $case', async ({ os, release, address }) => {
    stubPhone(os)
    stubResponse(release)
    await checkForUpdate()
    expect(launchState.update).toBe(true)
    expect(launchState.updateRes.address).toBe(address)
  })

  test.each([
    // On Android the app installs the package itself, so it insists on HTTPS, and on `true` instead of 1.
    { case: 'an address without HTTPS', os: 'android', release: { update: true, address: 'http://a.cn/x.apk' } },
    { case: '1 instead of `true`', os: 'android', release: { update: 1, address: 'https://a.cn/x.apk' } },
    { case: 'no new version', os: 'ios', release: { update: false, address: '' } },
    { case: 'no data', os: 'ios', release: null },
  ] as const)('on $os, the app offers nothing if the response has $case', async ({ os, release }) => {
    stubPhone(os)
    stubResponse(release)
    await checkForUpdate()
    expect(launchState.update).toBe(false)
    expect(launchState.updateRes.address).toBeUndefined()
  })

  test.each([
    { case: 'is down', failure: { status: 500 } },
    { case: 'rejects the request', failure: { code: 1 } },
  ])('the app offers nothing if the server $case', async ({ failure }) => {
    stubPhone('ios')
    stubResponse({ update: true, address: 'itms-apps://a.cn' }, failure)
    await checkForUpdate()
    expect(launchState.update).toBe(false)
  })

  test('the request has no signature, so that versions with an outdated signature can update', async () => {
    stubPhone('ios')
    stubResponse(null)
    await checkForUpdate()
    // The signature would be another field of the body. The source "I" stands for iOS.
    expect(fetch).toHaveBeenCalledExactlyOnceWith(
      expect.stringContaining('/member/getAppUpdateAddress'),
      expect.objectContaining({ body: `code=${INSTALLED_BUILD}&codeName=${INSTALLED_VERSION}&source=I` }),
    )
  })
})

/**
 * While Apple reviews a new version, the App Store still has an older one. The new version then hides the content of
 * the home tab that the server configures for iOS, and shows it once the App Store has this version.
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
  ] as const)(
    'on $os, the content is visible ($isVisible) if $case is published',
    async ({ os, iosUpgradeInfo, isVisible }) => {
      stubPhone(os)
      stubResponse({ iosUpgradeInfo })
      expect(await loadIosHomeConfigVisibility()).toBe(isVisible)
    },
  )

  test('the content is visible if the server takes longer than five seconds', async () => {
    const TIMEOUT_MS = 5000
    vi.useFakeTimers()
    stubPhone('ios')
    vi.stubGlobal('fetch', () => new Promise(() => {}))
    const onResult = vi.fn()
    void loadIosHomeConfigVisibility().then(onResult)
    await vi.advanceTimersByTimeAsync(TIMEOUT_MS - 1)
    expect(onResult).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(onResult).toHaveBeenCalledWith(true)
  })
})
