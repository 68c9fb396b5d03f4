import { expect, test, vi } from 'vitest'
import type { DownloadResult, PackageInstaller } from '@/platform/installer'
import { createAndroidPackageInstaller } from '@/services/update/installer'

const PACKAGE_URL = 'https://a.cn/x.apk'
const COMPLETE_DOWNLOAD: DownloadResult = { status: 200, filename: 'x.apk', size: 200, total: 200 }
const fail = async () => {
  throw new Error('failed')
}

/** Creates a phone that downloads and installs every package. `overrides` replace some of its functions. */
const createPhone = (overrides: Partial<PackageInstaller> = {}): PackageInstaller => ({
  download: async () => COMPLETE_DOWNLOAD,
  exists: async () => true,
  install: async () => {},
  ...overrides,
})

test('reports the progress, and 100 percent only after the installation', async () => {
  const steps: Array<number | 'installed'> = []
  const { install } = createAndroidPackageInstaller({
    onProgress: (percent) => steps.push(percent),
    tools: createPhone({
      async download(_url, _folder, onProgress) {
        onProgress(50, undefined)
        onProgress(99, 200)
        onProgress(200, 200)
        return COMPLETE_DOWNLOAD
      },
      install: async () => void steps.push('installed'),
    }),
  })
  expect(await install(` ${PACKAGE_URL} `)).toEqual({ filename: 'x.apk' })
  expect(steps).toEqual([49, 99, 'installed', 100])
})

test.each<{ message: string; phone: Partial<PackageInstaller> }>([
  { message: '无法启动安装包下载', phone: { download: fail } },
  { message: '安装包下载失败（HTTP 404）', phone: { download: async () => ({ ...COMPLETE_DOWNLOAD, status: 404 }) } },
  { message: '安装包文件路径不可用', phone: { download: async () => ({ ...COMPLETE_DOWNLOAD, filename: '' }) } },
  { message: '安装包文件为空', phone: { download: async () => ({ ...COMPLETE_DOWNLOAD, size: 0 }) } },
  { message: '安装包下载不完整', phone: { download: async () => ({ ...COMPLETE_DOWNLOAD, size: 199 }) } },
  { message: '安装文件不可用', phone: { exists: async () => false } },
  { message: '安装包安装失败', phone: { install: fail } },
])('rejects with the message $message', async ({ message, phone }) => {
  const installer = createAndroidPackageInstaller({ tools: createPhone(phone) })
  await expect(installer.install(PACKAGE_URL)).rejects.toThrow(message)
  expect(installer.isRunning()).toBe(false)
})

test('accepts only HTTPS addresses', async () => {
  const { install } = createAndroidPackageInstaller({ tools: createPhone() })
  await expect(install('http://a.cn/x.apk')).rejects.toThrow('HTTPS')
})

test('installs one package at a time', async () => {
  let finishDownload = (_result: DownloadResult) => {}
  const download = vi.fn(
    () =>
      new Promise<DownloadResult>((resolve) => {
        finishDownload = resolve
      }),
  )
  const { install, isRunning } = createAndroidPackageInstaller({ tools: createPhone({ download }) })
  const installation = install(PACKAGE_URL)
  await expect(install(PACKAGE_URL)).rejects.toThrow('请勿重复操作')
  expect(isRunning()).toBe(true)
  finishDownload(COMPLETE_DOWNLOAD)
  await installation
  expect(isRunning()).toBe(false)
})
