import { packageTools, type Downloaded, type PackageTools } from '@/platform/installer'
import { clamp } from '@/utils/numbers'
import { httpsAddress } from './address'

interface Options {
  /** Whole percent; 100 comes when the system's installer has taken the package. */
  onProgress?(percent: number): void
  tools?: PackageTools
}

let tasks = 0

/** One package at a time; every failure rejects with words that say what went wrong. */
export function createAndroidPackageInstaller({ onProgress = () => {}, tools = packageTools() }: Options = {}) {
  let running = false

  const moved = (size?: number, total?: number) => {
    if (typeof size !== 'number' || typeof total !== 'number' || total <= 0) return
    onProgress(clamp(Math.floor((100 * size) / total), 0, 99))
  }

  async function install(address: string): Promise<{ filename: string }> {
    if (running) throw new Error('安装包正在下载，请勿重复操作')
    const url = httpsAddress(address)
    if (!url) throw new Error('安装包下载地址必须是 HTTPS')
    running = true
    try {
      const folder = `_downloads/vlmr-updates/${Date.now()}-${++tasks}/`
      const file = await tools.download(url, folder, moved).catch(because('无法启动安装包下载'))
      const filename = complete(file)
      if (!(await tools.exists(filename).catch(because('安装文件不可用')))) throw new Error('安装文件不可用')
      await tools.install(filename).catch(because('安装包安装失败'))
      onProgress(100)
      return { filename }
    } finally {
      running = false
    }
  }

  return { install, isRunning: () => running }
}

const because =
  (words: string) =>
  (cause: unknown): never => {
    throw new Error(words, { cause })
  }

function complete({ status, filename, size, total }: Downloaded): string {
  if (status !== 200) throw new Error(`安装包下载失败（HTTP ${status}）`)
  if (!filename) throw new Error('安装包文件路径不可用')
  if (!size || size < 0) throw new Error('安装包文件为空')
  if (total && total > 0 && size !== total) throw new Error('安装包下载不完整')
  return filename
}
