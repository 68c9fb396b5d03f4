import { wait } from '@/utils/wait'
import { confirmInMockApp } from './browser/mockApps'
import { callPhone, isPackagedApp, onPhoneEvent } from './bridge'

/** Updating the app on Android: downloading its package and handing it to the system's installer. */

export interface DownloadResult {
  /** The HTTP status. */
  status: number
  filename?: string
  /** In bytes, as is `total`. */
  size?: number
  total?: number
}

declare module './bridge' {
  interface BridgeCalls {
    /** Resolves when the download has ended, whatever its HTTP status. `folder` lies in the app's own documents. */
    downloadPackage(download: { url: string; folder: string }): DownloadResult
    fileExists(filename: string): boolean
    /** Resolves when the system's installer has accepted the package, rejects otherwise. */
    installPackage(filename: string): void
  }
  interface BridgeEvents {
    /** In bytes. `total` is 0 or missing if the server doesn't send it. */
    packageProgress: { folder: string; size?: number; total?: number }
  }
}

export interface PackageInstaller {
  download(url: string, folder: string, onProgress: (size?: number, total?: number) => void): Promise<DownloadResult>
  exists(filename: string): Promise<boolean>
  /** Rejects when the user cancels. */
  install(filename: string): Promise<void>
}

export const getPackageInstaller = (): PackageInstaller => (isPackagedApp() ? phoneInstaller : mockInstaller)

const phoneInstaller: PackageInstaller = {
  async download(url, folder, onProgress) {
    const removeListener = onPhoneEvent('packageProgress', (progress) => {
      if (progress.folder === folder) onProgress(progress.size, progress.total)
    })
    try {
      return await callPhone('downloadPackage', { url, folder })
    } finally {
      removeListener()
    }
  },
  exists: (filename) => callPhone('fileExists', filename),
  install: (filename) => callPhone('installPackage', filename),
}

/** Shows the steps of an update without installing anything. */
const mockInstaller: PackageInstaller = {
  async download(_url, folder, onProgress) {
    const total = 64_000_000
    for (let size = 0; size < total; size += total / 32) {
      onProgress(size, total)
      await wait(80)
    }
    return { status: 200, filename: `${folder}velmora.apk`, size: total, total }
  },
  exists: async () => true,
  async install() {
    const isConfirmed = await confirmInMockApp({
      title: '系统安装程序',
      text: '要安装此应用的更新吗？\n（浏览器里不会真正安装）',
      confirm: '安装',
      cancel: '取消',
    })
    if (!isConfirmed) throw new Error('The user canceled the installation.')
  },
}
