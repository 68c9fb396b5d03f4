import { bridge } from './bridge'
import { askStandIn } from './standIn'

declare module './bridge' {
  interface BridgeCalls {
    dial: { send: string }
  }
}

/** Opens the phone's dialler; fails when there is none. Whether somebody then calls, nobody learns. */
export async function dial(number: string): Promise<void> {
  if (bridge()) await bridge()!.call('dial', number)
  else await askStandIn({ title: '拨打电话', text: number, confirm: '呼叫', cancel: '取消' })
}
