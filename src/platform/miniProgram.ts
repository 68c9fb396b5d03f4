import { confirmInMockApp } from './browser/mockApps'
import { callPhone, isPackagedApp } from './bridge'
import { setMockLaunchArguments } from './launchArguments'
import { isInstalled } from './otherApps'

/** Opening a mini program inside WeChat. */

interface MiniProgram {
  originalId: string
  path: string
  /** 0 release, 1 development, 2 trial. */
  type: number
}

declare module './bridge' {
  interface BridgeCalls {
    launchMiniProgram(program: MiniProgram): void
  }
}

export const isWechatInstalled = () => isInstalled('wechat')

/**
 * Resolves when WeChat has opened the mini program, rejects if it couldn't. A result of the mini program arrives in the
 * launch arguments.
 */
export async function launchMiniProgram(program: MiniProgram): Promise<void> {
  if (isPackagedApp()) return callPhone('launchMiniProgram', program)
  if (!(await isWechatInstalled())) throw new Error('WeChat is not installed.')
  const isConfirmed = await confirmInMockApp({
    title: '微信小程序',
    rows: [{ label: '小程序', value: program.originalId || '（未设置）' }],
    link: program.path,
    confirm: '完成并返回',
    cancel: '取消并返回',
  })
  // Only the cashier reports a result.
  const isCashier = program.path.includes('payInfo=')
  if (isCashier) setMockLaunchArguments(isConfirmed ? 'success' : 'error')
}
