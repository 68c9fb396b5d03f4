/** Updating the app on Android: downloading its package and handing it to the system's installer. */

import { wait } from '@/utils/wait'
import { callNative, isPackagedApp, onNativeEvent } from './bridge'
import { confirmInMockApp } from './browser/mockApps'

export interface DownloadProgress {
  /** How many bytes have been downloaded so far. */
  size?: number
  /** How many bytes the whole file has. 0 or missing if the server doesn't send it. */
  total?: number
}

export interface DownloadResult extends DownloadProgress {
  /** The HTTP status. */
  status: number
  /** The whole path of the file. */
  filename?: string
}

declare module './bridge' {
  interface BridgeCalls {
    /**
     * Resolves when the download has ended, whatever its HTTP status. `folder` is a path in the app's own documents,
     * and ends with a slash.
     */
    downloadPackage(download: { url: string; folder: string }): DownloadResult
    fileExists(filename: string): boolean
    installPackage(filename: string): void
  }
  interface BridgeEvents {
    packageProgress: DownloadProgress & { folder: string }
  }
}

export interface InstallerTools {
  /** Downloads a package into the folder. The result has the path of the file. */
  download(url: string, folder: string, onProgress: (progress: DownloadProgress) => void): Promise<DownloadResult>
  exists(filename: string): Promise<boolean>
  /** Resolves when the system's installer has accepted the package. Rejects if it doesn't, or if the user cancels. */
  install(filename: string): Promise<void>
}

export const getInstallerTools = (): InstallerTools => (isPackagedApp() ? phoneTools : mockTools)

const phoneTools: InstallerTools = {
  async download(url, folder, onProgress) {
    const removeListener = onNativeEvent('packageProgress', (progress) => {
      if (progress.folder === folder) onProgress(progress)
    })
    try {
      return await callNative('downloadPackage', { url, folder })
    } finally {
      removeListener()
    }
  },
  exists: (filename) => callNative('fileExists', filename),
  install: (filename) => callNative('installPackage', filename),
}

/** Shows the steps of an update without installing anything. */
const mockTools: InstallerTools = {
  async download(_url, folder, onProgress) {
    const total = 64_000_000
    const STEPS = 32
    for (let step = 1; step <= STEPS; step++) {
      await wait(80)
      onProgress({ size: (total * step) / STEPS, total })
    }
    return { status: 200, filename: `${folder}velmora.apk`, size: total, total }
  },
  exists: async () => true,
  async install() {
    const isConfirmed = await confirmInMockApp({
      title: '系统安装程序',
      text: '要安装此应用的更新吗？\n（浏览器里不会真正安装）',
      confirmText: '安装',
      cancelText: '取消',
    })
    if (!isConfirmed) throw new Error('The user canceled the installation.')
  },
}
