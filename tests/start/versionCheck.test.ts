import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { launchState } from '@/services/launchState'
import { checkForUpdate } from '@/services/update/check'
import { isIosHomeConfigVisible } from '@/services/update/onlineVersion'

const INSTALLED_VERSION = '4.4.478'

const stubPhone = (os: string) =>
  vi.stubGlobal('velmoraBridge', {
    os,
    call: async () => ({ name: INSTALLED_VERSION, code: 578 }),
    on: () => () => {},
  })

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
  ])('offers the version $release on $os', async ({ os, release, address }) => {
    stubPhone(os)
    stubResponse(release)
    await checkForUpdate()
    expect(launchState.update).toBe(true)
    expect(launchState.updateRes.address).toBe(address)
  })

  test.each([
    // On Android the app installs the package itself, so it insists on HTTPS and on a clear `true`.
    { os: 'android', release: { update: true, address: 'http://a.cn/x.apk' } },
    { os: 'android', release: { update: 1, address: 'https://a.cn/x.apk' } },
    { os: 'ios', release: { update: false, address: '' } },
    { os: 'ios', release: null },
  ])('offers nothing for the response $release on $os', async ({ os, release }) => {
    stubPhone(os)
    stubResponse(release)
    await checkForUpdate()
    expect(launchState.update).toBe(false)
    expect(launchState.updateRes.address).toBeUndefined()
  })

  test.each([
    { case: 'is broken', failure: { status: 500 } },
    { case: 'rejects the request', failure: { code: 1 } },
  ])('offers nothing if the server $case', async ({ failure }) => {
    stubPhone('ios')
    stubResponse({ update: true }, failure)
    await checkForUpdate()
    expect(launchState.update).toBe(false)
  })

  test('sends a request without a signature, which old versions may compute wrongly', async () => {
    stubPhone('ios')
    stubResponse(null)
    await checkForUpdate()
    expect(fetch).toHaveBeenCalledExactlyOnceWith(
      expect.stringContaining('/member/getAppUpdateAddress'),
      expect.objectContaining({ body: 'code=578&codeName=4.4.478&source=I' }),
    )
  })
})

describe('isIosHomeConfigVisible', () => {
  afterEach(() => vi.useRealTimers())
  const describeVersion = (version: string) => JSON.stringify({ version })

  test.each([
    { os: 'ios', case: 'an older version is published', iosUpgradeInfo: describeVersion('4.4.477'), isVisible: false },
    { os: 'ios', case: 'this version is published', iosUpgradeInfo: describeVersion('4.4.478'), isVisible: true },
    { os: 'ios', case: 'a newer version is published', iosUpgradeInfo: describeVersion('4.4.479'), isVisible: true },
    { os: 'ios', case: 'the published version is unknown', iosUpgradeInfo: '', isVisible: true },
    { os: 'ios', case: 'the response is invalid', iosUpgradeInfo: '{', isVisible: true },
    {
      os: 'android',
      case: 'an older version is published',
      iosUpgradeInfo: describeVersion('4.4.477'),
      isVisible: true,
    },
  ])('returns $isVisible on $os if $case', async ({ os, iosUpgradeInfo, isVisible }) => {
    stubPhone(os)
    stubResponse({ iosUpgradeInfo })
    expect(await isIosHomeConfigVisible()).toBe(isVisible)
  })

  test('returns true if the server takes longer than five seconds', async () => {
    vi.useFakeTimers()
    stubPhone('ios')
    vi.stubGlobal('fetch', () => new Promise(() => {}))
    const onResult = vi.fn()
    void isIosHomeConfigVisible().then(onResult)
    await vi.advanceTimersByTimeAsync(4999)
    expect(onResult).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(onResult).toHaveBeenCalledWith(true)
  })
})
