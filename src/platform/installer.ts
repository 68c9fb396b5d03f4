/** Updating the app on Android: downloading its package and handing it to the system's installer. */

import { wait } from '@/utils/wait'
import { callNative, isPackagedApp, onNativeEvent } from './bridge'
import { confirmInMockApp } from './browser/mockApps'

// The native part fixes the names of the fields in the first two types.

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
    /** `folder` tells to which download the progress belongs, since each has a folder of its own. */
    packageProgress: DownloadProgress & { folder: string }
  }
}

/** The phone's part of an update: three steps, which `services/update/installer.ts` runs one after the other. */
export interface InstallerTools {
  /**
   * Downloads a package into a folder, whose path must end with a slash. Resolves even if the server responds with an
   * error, so check the status.
   */
  download(url: string, folder: string, onProgress: (progress: DownloadProgress) => void): Promise<DownloadResult>
  exists(filename: string): Promise<boolean>
  /**
   * Opens the system's installer. Resolves when it has accepted the package. Rejects if it refuses the package, or if
   * the user cancels.
   */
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
    const TOTAL_BYTES = 64_000_000
    const STEP_COUNT = 32
    for (let step = 1; step <= STEP_COUNT; step++) {
      await wait(80)
      onProgress({ size: (TOTAL_BYTES * step) / STEP_COUNT, total: TOTAL_BYTES })
    }
    return { status: 200, filename: `${folder}velmora.apk`, size: TOTAL_BYTES, total: TOTAL_BYTES }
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
