import { wait } from '@/utils/wait'
import { bridge } from './bridge'
import { askStandIn } from './standIn'

/** Fetches an Android package and hands it to the system's installer. */

export interface Downloaded {
  status: number
  filename?: string
  size?: number
  total?: number
}

declare module './bridge' {
  interface BridgeCalls {
    /** Settles when the download has ended, whatever its HTTP status; the folder lies in the app's own documents. */
    downloadPackage: { send: { url: string; folder: string }; answer: Downloaded }
    fileExists: { send: string; answer: boolean }
    /** Settles when the system's installer has taken the package, fails when it refuses. */
    installPackage: { send: string }
  }
  interface BridgeEvents {
    /** In bytes; the total is 0 or missing where the server doesn't name it. */
    packageProgress: { folder: string; size?: number; total?: number }
  }
}

export interface PackageTools {
  download(url: string, folder: string, moved: (size?: number, total?: number) => void): Promise<Downloaded>
  exists(filename: string): Promise<boolean>
  install(filename: string): Promise<void>
}

export const packageTools = (): PackageTools => (bridge() ? onPhone : inBrowser)

const onPhone: PackageTools = {
  async download(url, folder, moved) {
    const stop = bridge()!.on('packageProgress', (at) => {
      if (at.folder === folder) moved(at.size, at.total)
    })
    try {
      return await bridge()!.call('downloadPackage', { url, folder })
    } finally {
      stop()
    }
  },
  exists: (filename) => bridge()!.call('fileExists', filename),
  install: (filename) => bridge()!.call('installPackage', filename),
}

/** A browser can install nothing: it shows how the way feels, with a package of air. */
const inBrowser: PackageTools = {
  async download(_, folder, moved) {
    const total = 64_000_000
    for (let size = 0; size < total; size += total / 32) {
      moved(size, total)
      await wait(80)
    }
    return { status: 200, filename: `${folder}velmora.apk`, size: total, total }
  },
  exists: async () => true,
  async install() {
    const agreed = await askStandIn({
      title: '系统安装程序',
      text: '要安装此应用的更新吗？\n（浏览器里不会真正安装）',
      confirm: '安装',
      cancel: '取消',
    })
    if (!agreed) throw new Error('The member cancelled the installation.')
  },
}
