import { refuse, type Call } from '../../core/family'
import { members, type Member } from '../../core/members'
import { slice } from '../../core/world'

/** Who may write, and what: one rule for posts, comments, homework and check-ins. */

export const conduct = slice((world) => {
  const idOf = (place: number) => members(world).all[place].userId
  return {
    moderators: new Set([idOf(0), idOf(7)]),
    /** Muted by a moderator of the circle. */
    muted: new Set([idOf(14)]),
    /** Blacklisted by the staff, with the reason. */
    blacklist: new Map<number, string>(),
  }
})

export const isModerator = ({ world, member }: Call) => conduct(world).moderators.has(member?.userId ?? 0)
export const isMuted = ({ world, member }: Call) => conduct(world).muted.has(member?.userId ?? 0)

/** The caller, who has to look after the circle. */
export function moderator(call: Call): Member {
  const member = call.me()
  return isModerator(call) ? member : refuse(1, '您没有管理权限')
}

/** The caller, who has to be free to write. */
export function writer(call: Call): Member {
  const member = call.me()
  if (conduct(call.world).blacklist.has(member.userId)) refuse(1, '您已被管理员拉黑，无法进行留言')
  if (isMuted(call)) refuse(1, '您已被禁言')
  return member
}

const REFUSED_WORDS = 370042
/** Nobody may advertise, or promise a cure. */
const WORDS = ['加微信', '加我微信', '扫码领', '兼职', '刷单', '代写', '包治百病', '根治', '特效药', '稳赚']

export const refusedWordsIn = (text: string) => WORDS.filter((word) => text.includes(word))
export const refuseWords = (): never => refuse(REFUSED_WORDS, '内容中有不合适的词语，请修改后再提交')
