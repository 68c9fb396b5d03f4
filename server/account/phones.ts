import { createHash } from 'node:crypto'
import { rejectRequest } from '../core/endpoints'
import { users, getSeedUser } from '../core/users'
import { defineTable, type Database } from '../core/database'
import { MINUTE } from '../core/time'

/**
 * Users prove that a phone number is theirs with the code from an SMS. For numbers from Singapore, they have a password
 * instead.
 */

export interface Phone {
  telephone: string
  countryCode: string
}

export const PASSWORD_COUNTRY_CODE = '65'
const CODE_LIFETIME = 5 * MINUTE

/** The hashed passwords, by phone number. A number can have a password before it has an account. */
const passwords = defineTable((db) => {
  const { telephone } = getSeedUser(db, 'singapore')
  return new Map([[telephone, hashPassword(telephone, '246810')]])
})

const hashPassword = (telephone: string, password: string) =>
  createHash('sha256').update(`${telephone} ${password}`).digest('hex')

export const findPhoneOwner = (db: Database, { telephone, countryCode }: Phone) =>
  users(db).all.find((user) => user.telephone === telephone && user.countryCode === countryCode)

/** Returns the code that a real server would send by SMS. */
export function sendCode(db: Database, telephone: string): string {
  const code = String(1000 + Math.floor(Math.random() * 9000))
  users(db).smsCodes.set(telephone, { code, expiresAt: db.now() + CODE_LIFETIME })
  return code
}

/** Rejects the call if the code or the password is wrong. */
export function verifyPhone(db: Database, { telephone, countryCode }: Phone, codeOrPassword: string) {
  if (countryCode !== PASSWORD_COUNTRY_CODE) {
    useCode(db, telephone, codeOrPassword)
    return
  }
  const isPasswordRight = passwords(db).get(telephone) === hashPassword(telephone, codeOrPassword)
  if (!isPasswordRight) rejectRequest('手机号或密码错误')
}

export function setPassword(db: Database, telephone: string, password: string, code: string) {
  if (!/^\d{6}$/.test(password)) rejectRequest('密码须为6位数字')
  useCode(db, telephone, code)
  passwords(db).set(telephone, hashPassword(telephone, password))
}

/** Each code is valid only once. */
function useCode(db: Database, telephone: string, code: string) {
  const { smsCodes } = users(db)
  const sentCode = smsCodes.get(telephone)
  if (!sentCode || sentCode.code !== code) rejectRequest('验证码有误')
  if (sentCode.expiresAt < db.now()) rejectRequest('验证码已过期，请重新获取')
  smsCodes.delete(telephone)
}
