import {
  getInstallerTools,
  type DownloadProgress,
  type DownloadResult,
  type InstallerTools,
} from '@/platform/installer'
import { clamp } from '@/utils/numbers'
import { parseHttpsUrl } from './address'

interface Options {
  /** Receives the progress in whole percent. It reaches 100 only when the system has taken over the package. */
  onProgress?(percent: number): void
  /** By default, those of the phone. */
  tools?: InstallerTools
}

/** Makes the names of the folders unique, even for two downloads in the same millisecond. */
let downloadCount = 0

/**
 * Downloads and installs new versions of the Android app. Each installer does this for one package at a time. `install`
 * rejects with a message for the user.
 */
export function createAndroidPackageInstaller({ onProgress = () => {}, tools = getInstallerTools() }: Options = {}) {
  let isInstalling = false

  async function install(address: string): Promise<{ filename: string }> {
    if (isInstalling) throw new Error('安装包正在下载，请勿重复操作')
    const url = parseHttpsUrl(address)
    if (!url) throw new Error('安装包下载地址必须是 HTTPS')
    isInstalling = true
    try {
      downloadCount++
      const folder = `_downloads/vlmr-updates/${Date.now()}-${downloadCount}/`
      const download = await tools.download(url, folder, reportProgress).catch(rethrowAs('无法启动安装包下载'))
      const filename = requireCompleteFile(download)
      const exists = await tools.exists(filename).catch(rethrowAs('安装文件不可用'))
      if (!exists) throw new Error('安装文件不可用')
      await tools.install(filename).catch(rethrowAs('安装包安装失败'))
      onProgress(100)
      return { filename }
    } finally {
      isInstalling = false
    }
  }

  function reportProgress({ size: receivedBytes, total: totalBytes }: DownloadProgress) {
    if (typeof receivedBytes !== 'number' || typeof totalBytes !== 'number' || totalBytes <= 0) return
    onProgress(clamp(Math.floor((100 * receivedBytes) / totalBytes), 0, 99))
  }

  return { install, isRunning: () => isInstalling }
}

/** Creates a handler for `catch` that replaces the error by one with a message for the user. */
function rethrowAs(message: string) {
  return (cause: unknown): never => {
    throw new Error(message, { cause })
  }
}

/** Returns the name of the downloaded file, or throws if the file isn't complete. */
function requireCompleteFile({ status, filename, size: receivedBytes, total: totalBytes }: DownloadResult): string {
  if (status !== 200) throw new Error(`安装包下载失败（HTTP ${status}）`)
  if (!filename) throw new Error('安装包文件路径不可用')
  if (!receivedBytes || receivedBytes < 0) throw new Error('安装包文件为空')
  const isIncomplete = totalBytes && totalBytes > 0 && receivedBytes !== totalBytes
  if (isIncomplete) throw new Error('安装包下载不完整')
  return filename
}
