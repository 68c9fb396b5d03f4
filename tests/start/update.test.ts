import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { DownloadResult, PackageInstaller } from '@/platform/installer'
import { launchState } from '@/services/launch'
import { checkForUpdate } from '@/services/update/check'
import { createAndroidPackageInstaller } from '@/services/update/installer'
import { isIosHomeConfigVisible } from '@/services/update/onlineVersion'

const phone = (os: string, name = '4.4.478') =>
  vi.stubGlobal('velmoraBridge', { os, call: async () => ({ name, code: 578 }), on: () => () => {} })
const server = (data: unknown, status = 200, code = 0) =>
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => new Response(JSON.stringify({ code, msg: '', data }), { status })),
  )

describe('the update check', () => {
  beforeEach(() => {
    Object.assign(launchState, { update: false, updateRes: {} })
  })

  test.each([
    ['android', { update: true, address: ' HTTPS://a.cn/x.apk ' }, 'HTTPS://a.cn/x.apk'],
    ['android', { update: true, address: 'http://a.cn/x.apk' }, undefined],
    ['android', { update: 1, address: 'https://a.cn/x.apk' }, undefined],
    ['ios', { update: 1, address: 'itms-apps://a.cn' }, 'itms-apps://a.cn'],
    ['ios', { update: false, address: '' }, undefined],
    ['ios', null, undefined],
  ])('%s, %j: offers %s', async (os, data, address) => {
    phone(os)
    server(data)
    await checkForUpdate()
    expect([launchState.update, launchState.updateRes.address]).toEqual([address !== undefined, address])
  })

  test('is unsigned, and a failure offers nothing', async () => {
    phone('ios')
    server({ update: true }, 500)
    await checkForUpdate()
    server({ update: true }, 200, 1)
    await checkForUpdate()
    expect(launchState.update).toBe(false)
    expect(vi.mocked(fetch).mock.calls[0]).toMatchObject([
      expect.stringContaining('/member/getAppUpdateAddress'),
      { body: 'code=578&codeName=4.4.478&source=I' },
    ])
  })
})

describe('the home configuration that depends on the iOS version', () => {
  afterEach(() => vi.useRealTimers())
  const online = (version: string) => ({ iosUpgradeInfo: JSON.stringify({ version }) })

  test.each([
    ['ios', online('4.4.477'), false],
    ['ios', online('4.4.478'), true],
    ['ios', online('4.4.479'), true],
    ['ios', { iosUpgradeInfo: '' }, true],
    ['ios', { iosUpgradeInfo: '{' }, true],
    ['android', online('4.4.477'), true],
  ])('%s, online %j: %s', async (os, data, visible) => {
    phone(os)
    server(data)
    expect(await isIosHomeConfigVisible()).toBe(visible)
  })

  test('a server that takes too long hides nothing', async () => {
    vi.useFakeTimers()
    phone('ios')
    vi.stubGlobal('fetch', () => new Promise(() => {}))
    const seen = vi.fn()
    void isIosHomeConfigVisible().then(seen)
    await vi.advanceTimersByTimeAsync(4999)
    expect(seen).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(seen).toHaveBeenCalledWith(true)
  })
})

describe('the installer', () => {
  const whole: DownloadResult = { status: 200, filename: 'x.apk', size: 200, total: 200 }
  const tools = (file: DownloadResult | Error, more: Partial<PackageInstaller> = {}): PackageInstaller => ({
    async download(_, __, moved) {
      moved(50, undefined)
      moved(99, 200)
      moved(200, 200)
      if (file instanceof Error) throw file
      return file
    },
    exists: async () => true,
    install: async () => {},
    ...more,
  })

  test('reports the way, and 100 only when the system has taken the package', async () => {
    const seen: number[] = []
    const taken = vi.fn(async () => {
      seen.push(-1)
    })
    const { install } = createAndroidPackageInstaller({
      onProgress: (percent) => seen.push(percent),
      tools: tools(whole, { install: taken }),
    })
    expect(await install(' https://a.cn/x.apk ')).toEqual({ filename: 'x.apk' })
    expect(seen).toEqual([49, 99, -1, 100])
  })

  test.each<[string, PackageInstaller]>([
    ['无法启动安装包下载', tools(new Error('no room'))],
    ['安装包下载失败（HTTP 404）', tools({ ...whole, status: 404 })],
    ['安装包文件路径不可用', tools({ ...whole, filename: '' })],
    ['安装包文件为空', tools({ ...whole, size: 0 })],
    ['安装包下载不完整', tools({ ...whole, size: 199 })],
    ['安装文件不可用', tools(whole, { exists: async () => false })],
    [
      '安装包安装失败',
      tools(whole, {
        install: async () => {
          throw new Error('refused')
        },
      }),
    ],
  ])('%s', async (words, fake) => {
    const installer = createAndroidPackageInstaller({ tools: fake })
    await expect(installer.install('https://a.cn/x.apk')).rejects.toThrow(words)
    expect(installer.isRunning()).toBe(false)
  })

  test('takes one package at a time, and only over HTTPS', async () => {
    let end = (_: DownloadResult) => {}
    const { install, isRunning } = createAndroidPackageInstaller({
      tools: tools(whole, {
        download: () =>
          new Promise((done) => {
            end = done
          }),
      }),
    })
    await expect(install('http://a.cn/x.apk')).rejects.toThrow('HTTPS')
    const first = install('https://a.cn/x.apk')
    await expect(install('https://a.cn/x.apk')).rejects.toThrow('请勿重复操作')
    expect(isRunning()).toBe(true)
    end(whole)
    await first
    expect(isRunning()).toBe(false)
  })
})
