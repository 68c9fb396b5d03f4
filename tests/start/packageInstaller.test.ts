/** The installer that downloads and installs new versions of the app on Android. */

import { expect, test } from 'vitest'
import type { DownloadResult, InstallerTools } from '@/platform/installer'
import { createAndroidPackageInstaller } from '@/services/update/installer'

/**
 * The address has to use HTTPS, or `install` rejects it.
 */
const PACKAGE_URL = 'https://a.cn/x.apk'

/** `filename` is the path of the downloaded file, and `size` the number of bytes that have arrived. */
const COMPLETE_DOWNLOAD: DownloadResult = { status: 200, filename: 'x.apk', size: 200, total: 200 }

/** Creates tools that download and install every package. `overrides` replace some of them. */
const createTools = (overrides: Partial<InstallerTools> = {}): InstallerTools => ({
  download: async () => COMPLETE_DOWNLOAD,
  exists: async () => true,
  install: async () => {},
  ...overrides,
})

/** Returns a `download` with a different result, for `createTools`. */
const overrideDownload = (changes: Partial<DownloadResult>) => ({
  // Changes single fields of a complete download, so that each case below fails for one reason
  // only. With `size: 199`, for example, `total` remains 200.
  download: async () => ({ ...COMPLETE_DOWNLOAD, ...changes }),
})
/**
 * `Promise<never>` fits the result type of both `download` and `install`, so this can replace
 * either tool.
 */
async function rejectWithError(): Promise<never> {
  throw new Error('failed')
}

test('the installer reports the progress, and 100 percent only after the installation', async () => {
  // Percentages and the installation go into the same list, because their relative order is what
  // the test checks.
  const steps: Array<number | 'installed'> = []
  const { install } = createAndroidPackageInstaller({
    onProgress: (percent) => steps.push(percent),
    tools: createTools({
      async download(_url, _folder, onProgress) {
        onProgress({ size: 50 }) // Without the total size, there is no percentage to report.
        onProgress({ size: 99, total: 200 })
        onProgress({ size: 200, total: 200 })
        return COMPLETE_DOWNLOAD
      },
      async install() {
        steps.push('installed')
      },
    }),
  })
  expect(await install(PACKAGE_URL)).toEqual({ filename: 'x.apk' })
  // Percentages are rounded down. A complete download counts as 99 until the package is installed.
  expect(steps).toEqual([49, 99, 'installed', 100])
})

test('the installer trims the address', async () => {
  let downloadedUrl: string | undefined
  const tools = createTools({
    async download(url) {
      downloadedUrl = url
      return COMPLETE_DOWNLOAD
    },
  })
  await createAndroidPackageInstaller({ tools }).install(` ${PACKAGE_URL} `)
  expect(downloadedUrl).toBe(PACKAGE_URL)
})

test.each<{ case: string; overrides: Partial<InstallerTools>; message: string }>([
  { case: 'the download fails', overrides: { download: rejectWithError }, message: '无法启动安装包下载' },
  {
    case: 'the server responds with 404',
    overrides: overrideDownload({ status: 404 }),
    message: '安装包下载失败（HTTP 404）',
  },
  { case: 'the file has no path', overrides: overrideDownload({ filename: '' }), message: '安装包文件路径不可用' },
  { case: 'the file is empty', overrides: overrideDownload({ size: 0 }), message: '安装包文件为空' },
  { case: 'the file is incomplete', overrides: overrideDownload({ size: 199 }), message: '安装包下载不完整' },
  {
    case: 'the file is missing after the download',
    overrides: { exists: async () => false },
    message: '安装文件不可用',
  },
  { case: 'the installation fails', overrides: { install: rejectWithError }, message: '安装包安装失败' },
])('the installation is rejected if $case', async ({ overrides, message }) => {
  const installer = createAndroidPackageInstaller({ tools: createTools(overrides) })
  // `toThrow` with a string looks for it anywhere in the message.
  await expect(installer.install(PACKAGE_URL)).rejects.toThrow(message)
  // A failure has to end the running state as well, or the installer would turn down the next
  // attempt as a repeated one.
  expect(installer.isRunning()).toBe(false)
})

test('the installer accepts only HTTPS addresses', async () => {
  const { install } = createAndroidPackageInstaller({ tools: createTools() })
  await expect(install('http://a.cn/x.apk')).rejects.toThrow('HTTPS')
})

test('the installer installs one package at a time', async () => {
  // The `!` is needed because TypeScript can't see that the promise runs its callback immediately,
  // which sets the variable before its first use.
  let finishDownload!: (result: DownloadResult) => void
  const pendingDownload = new Promise<DownloadResult>((resolve) => {
    finishDownload = resolve
  })
  // The download stays pending until the test calls `finishDownload`, which keeps the first
  // installation running.
  const tools = createTools({ download: () => pendingDownload })
  const { install, isRunning } = createAndroidPackageInstaller({ tools })
  // Not awaited yet, since it can't finish before `finishDownload` is called below.
  const installation = install(PACKAGE_URL)
  await expect(install(PACKAGE_URL)).rejects.toThrow('请勿重复操作')
  // Rejecting the second call must not reset the state of the first, which is still downloading.
  expect(isRunning()).toBe(true)

  finishDownload(COMPLETE_DOWNLOAD)
  await installation
  expect(isRunning()).toBe(false)
})
