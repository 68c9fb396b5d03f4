import { createHash } from 'node:crypto'
import { refuse } from '../core/family'
import { members, seeded } from '../core/members'
import { slice, type World } from '../core/world'
import { MINUTE } from '../core/time'

/** How somebody shows that a number is theirs: by the code sent to it, or in Singapore by its password. */

export interface Phone {
  telephone: string
  countryCode: string
}

export const BY_PASSWORD = '65'
const CODE_LIVES = 5 * MINUTE

const sealed = (telephone: string, password: string) =>
  createHash('sha256').update(`${telephone} ${password}`).digest('hex')

/** A password belongs to its number, which needs no account. */
const passwords = slice((world) => {
  const { telephone } = seeded(world, 'singapore')
  return new Map([[telephone, sealed(telephone, '246810')]])
})

export const holderOf = (world: World, { telephone, countryCode }: Phone) =>
  members(world).all.find((one) => one.telephone === telephone && one.countryCode === countryCode)

export function sendCode(world: World, telephone: string): string {
  const code = String(1000 + Math.floor(Math.random() * 9000))
  members(world).codes.set(telephone, { code, until: world.now() + CODE_LIVES })
  return code
}

function useUpCode(world: World, telephone: string, code: string) {
  const { codes } = members(world)
  const sent = codes.get(telephone)
  if (!sent || sent.code !== code) refuse(1, '验证码有误')
  if (sent.until < world.now()) refuse(1, '验证码已过期，请重新获取')
  codes.delete(telephone)
}

export function setPassword(world: World, telephone: string, password: string, code: string) {
  if (!/^\d{6}$/.test(password)) refuse(1, '密码须为6位数字')
  useUpCode(world, telephone, code)
  passwords(world).set(telephone, sealed(telephone, password))
}

export function prove(world: World, { telephone, countryCode }: Phone, proof: string) {
  if (countryCode !== BY_PASSWORD) useUpCode(world, telephone, proof)
  else if (passwords(world).get(telephone) !== sealed(telephone, proof)) refuse(1, '手机号或密码错误')
}
