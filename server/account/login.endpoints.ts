import { holderOf, prove, sendCode } from './phones'
import { members, userInfo, type Member } from '../core/members'
import { family, refuse, type Call } from '../core/family'

function logIn(member: Member, { world, origin }: Call) {
  const token = `t${member.userId}-${world.id()}${Math.random().toString(36).slice(2, 10)}`
  members(world).tokens.set(token, member.userId)
  return { token, userinfo: userInfo(member, origin) }
}

function join(call: Call, telephone: string, more: Partial<Member> = {}): Member {
  const { world } = call
  const userId = world.id()
  const member: Member = {
    userId,
    nickName: `家长${String(userId).slice(-4)}`,
    headImgUrl: `/static/avatar/${userId % 30}.png`,
    telephone,
    countryCode: '86',
    beans: 100,
    coins: 0,
    vip: false,
    created: world.now(),
    ...more,
  }
  members(world).all.push(member)
  return member
}

/** Logs in by number, and makes an account for a new one. */
function phoneLogin(call: Call, telephone: string, proof: string, countryCode = '86') {
  prove(call.world, { telephone, countryCode }, proof)
  const known = holderOf(call.world, { telephone, countryCode })
  return { login: Boolean(known), ...logIn(known ?? join(call, telephone, { countryCode }), call) }
}

function wechatLogin(call: Call, { openId, unionId, headImgUrl, nickName }: Partial<Member>) {
  if (!openId || !unionId) refuse(1, '微信授权信息不完整')
  const known = members(call.world).all.find((one) => one.unionId === unionId)
  const shown = { ...(headImgUrl && { headImgUrl }), ...(nickName && { nickName }) }
  return logIn(known ?? join(call, '', { openId, unionId, ...shown }), call)
}

/** WeChat's stand-in only encodes what the real one encrypts. */
function decrypted(data: string): Partial<Member> {
  try {
    const { openId, unionId } = JSON.parse(atob(data)) as Partial<Member>
    return { openId, unionId }
  } catch {
    return {}
  }
}

export default family({
  sendCodeH5App: ({ world, fields, log }) => {
    const { telephone, countryCode = '86' } = fields
    if (!/^\d{4,15}$/.test(telephone ?? '')) refuse(1, '手机号码格式有误')
    log(`SMS to +${countryCode} ${telephone}: 验证码 ${sendCode(world, telephone)}`)
  },

  telLoginApp: (call) => phoneLogin(call, call.fields.telephone, call.fields.checkCode, call.fields.countryCode),
  telLogin: (call) => phoneLogin(call, call.fields.phoneNumber, call.fields.code, call.fields.countryCode),

  wxLoginApp: (call) => wechatLogin(call, call.fields),

  appletLogin: (call) => {
    const { code, iv, encryptedData, nickName, headImgUrl } = call.fields
    if (!code || !iv) refuse(1, '微信授权信息不完整')
    return wechatLogin(call, { ...decrypted(encryptedData), nickName, headImgUrl })
  },

  appBindWx: (call) => {
    const me = call.me()
    const { openId, unionId, headImgUrl, nickName } = call.fields
    if (members(call.world).all.some((one) => one !== me && one.unionId === unionId)) refuse(1, '该微信已绑定其他账号')
    Object.assign(me, { openId, unionId, headImgUrl, nickName })
    return logIn(me, call)
  },
})
