import { bridge } from './bridge'
import { isInstalled, leaveLaunchArguments } from './runtime'
import { askStandIn } from './standIn'

/** Opens a mini program inside WeChat. */
interface MiniProgram {
  originalId: string
  path: string
  /** 0 release, 1 development, 2 trial. */
  type: number
}

declare module './bridge' {
  interface BridgeCalls {
    launchMiniProgram: { send: MiniProgram }
  }
}

export const hasWechat = () => isInstalled('wechat')

/** Settles when WeChat has opened it; fails when it couldn't. What the mini program answers comes with the launch arguments. */
export async function launchMiniProgram(program: MiniProgram): Promise<void> {
  if (bridge()) return bridge()!.call('launchMiniProgram', program)
  if (!(await hasWechat())) throw new Error('WeChat is missing')
  const done = await askStandIn({
    title: '微信小程序',
    rows: [{ label: '小程序', value: program.originalId || '（未设置）' }],
    link: program.path,
    confirm: '完成并返回',
    cancel: '取消并返回',
  })
  if (program.path.includes('payInfo=')) leaveLaunchArguments(done ? 'success' : 'error') // only the cash desk reports back
}
