import { members, userInfo, type Member } from '../core/members'
import { family, refuse, type Call } from '../core/family'

const CODE_LIVES = 5 * 60_000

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

/** What a number is proven with: the code that was sent to it. */
function checkCode({ world }: Call, telephone: string, code: string) {
  const { codes } = members(world)
  const sent = codes.get(telephone)
  if (!sent || sent.code !== code) refuse(1, '验证码错误')
  if (sent.until < world.now()) refuse(1, '验证码已过期，请重新获取')
  codes.delete(telephone)
}

/** Logs in by number, and makes an account for a new one. Numbers of Singapore have a password in the code's place. */
function phoneLogin(call: Call, telephone: string, code: string, countryCode = '86') {
  const known = members(call.world).all.find((one) => one.telephone === telephone)
  if (countryCode === '65') {
    if (!known?.password || known.password !== code) refuse(1, '手机号或密码错误')
  } else {
    checkCode(call, telephone, code)
  }
  return { login: Boolean(known), ...logIn(known ?? join(call, telephone, { countryCode }), call) }
}

export default family({
  sendCodeH5App: ({ world, fields, log }) => {
    const { telephone, countryCode = '86' } = fields
    if (!/^\d{4,15}$/.test(telephone ?? '')) refuse(1, '手机号码格式有误')
    const code = String(1000 + Math.floor(Math.random() * 9000))
    members(world).codes.set(telephone, { code, until: world.now() + CODE_LIVES })
    log(`SMS to +${countryCode} ${telephone}: 验证码 ${code}`)
  },

  telLoginApp: (call) => phoneLogin(call, call.fields.telephone, call.fields.checkCode, call.fields.countryCode),
  telLogin: (call) => phoneLogin(call, call.fields.phoneNumber, call.fields.code, call.fields.countryCode),

  newBindTel: (call) => {
    const me = call.me()
    const { telephone, countryCode = '86', checkCode: code } = call.fields
    if (members(call.world).all.some((one) => one !== me && one.telephone === telephone))
      return { flag: false, promptMessage: '该手机号已绑定其他账号' }
    if (countryCode === '65') me.password = code
    else checkCode(call, telephone, code)
    Object.assign(me, { telephone, countryCode })
    return { flag: true, promptMessage: '' }
  },

  wxLoginApp: (call) => {
    const { openId, unionId, headImgUrl, nickName } = call.fields
    if (!openId) refuse(1, '微信授权信息不完整')
    const known = members(call.world).all.find((one) => one.unionId === unionId)
    return logIn(known ?? join(call, '', { openId, unionId, headImgUrl, nickName }), call)
  },

  appBindWx: (call) => {
    const me = call.me()
    const { openId, unionId, headImgUrl, nickName } = call.fields
    if (members(call.world).all.some((one) => one !== me && one.unionId === unionId)) refuse(1, '该微信已绑定其他账号')
    Object.assign(me, { openId, unionId, headImgUrl, nickName })
    return logIn(me, call)
  },
})
