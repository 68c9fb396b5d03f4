import { endpointPaths } from './catalogue'
import { refuse } from './family'
import { members, type Member } from './members'
import type { World } from './world'

const DEREGISTERED = 202
const COOLING_OFF = 203
const OPEN_TO_LEAVERS = ['cancelCalmPage', 'withdrawTheApplication'].map((name) => endpointPaths.get(name))

export const isGone = (world: World, { leaving }: Member) => leaving !== undefined && leaving.at <= world.now()

/** What they wrote and bought keeps its author's id; their number and their WeChat are free for a new account. */
function erase(member: Member) {
  const nobody = { nickName: '已注销用户', headImgUrl: '', telephone: '', openId: undefined, unionId: undefined }
  Object.assign(member, nobody, { beans: 0, coins: 0, vip: false })
}

/** Before every signed call: whoever has asked to leave can only see how long it takes, or stay after all. */
export function admit(world: World, caller: Member | undefined, path: string) {
  for (const member of members(world).all) if (isGone(world, member)) erase(member)
  if (!caller?.leaving || OPEN_TO_LEAVERS.includes(path)) return
  if (isGone(world, caller)) refuse(DEREGISTERED, '账号已注销')
  refuse(COOLING_OFF, '账号处于注销冷静期')
}
