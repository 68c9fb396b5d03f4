/**
 * How users prove that a phone number is theirs: with a code that they receive by SMS or, if the number is from
 * Singapore, with a password.
 */

import { createHash } from 'node:crypto'
import { defineTable, type Database } from '../core/database'
import { throwRejection } from '../core/endpoints'
import { MINUTE } from '../core/time'
import { getSeedUser, getSmsCodes, getUsers } from '../core/users'

export interface Phone {
  telephone: string
  /** The calling code of the country, such as `86`. */
  countryCode: string
}

export const DEFAULT_COUNTRY_CODE = '86'

/** Users with a number from Singapore have a password. */
export const SINGAPORE_COUNTRY_CODE = '65'
const SMS_CODE_LIFETIME = 5 * MINUTE

/** The password of the user `singapore` in the seed data. */
export const SEED_PASSWORD = '246810'

/**
 * The hashed passwords, by phone number without the calling code, because only numbers from Singapore have a password.
 * Users can set their password before they have an account.
 */
const getPasswordHashes = defineTable((db) => {
  const { telephone } = getSeedUser(db, 'singapore')
  return new Map([[telephone, hashPassword(telephone, SEED_PASSWORD)]])
})

const hashPassword = (telephone: string, password: string) =>
  createHash('sha256').update(`${telephone} ${password}`).digest('hex')

export const isValidPhoneNumber = (telephone = '') => /^\d{4,15}$/.test(telephone)

export const findPhoneOwner = (db: Database, { telephone, countryCode }: Phone) =>
  getUsers(db).find((user) => user.telephone === telephone && user.countryCode === countryCode)

/** Returns a new code for the phone number. The platform's server would send the code by SMS. */
export function createSmsCode(db: Database, telephone: string): string {
  const code = String(1000 + Math.floor(Math.random() * 9000))
  getSmsCodes(db).set(telephone, { code, expiresAt: db.now() + SMS_CODE_LIFETIME })
  return code
}

/** Rejects the request if the SMS code or the password is wrong. An SMS code can't be used again afterwards. */
export function verifyPhoneOwner(db: Database, { telephone, countryCode }: Phone, codeOrPassword: string) {
  if (countryCode !== SINGAPORE_COUNTRY_CODE) consumeSmsCode(db, telephone, codeOrPassword)
  else if (!isPasswordCorrect(db, telephone, codeOrPassword)) throwRejection('手机号或密码错误')
}

export const isPasswordCorrect = (db: Database, telephone: string, password: string) =>
  getPasswordHashes(db).get(telephone) === hashPassword(telephone, password)

/**
 * Checks an SMS code, which can't be used again afterwards. Rejects the request if the code is wrong or has expired.
 */
function consumeSmsCode(db: Database, telephone: string, code: string) {
  const smsCodes = getSmsCodes(db)
  const sentCode = smsCodes.get(telephone)
  if (!sentCode || sentCode.code !== code) throwRejection('验证码有误')
  if (sentCode.expiresAt < db.now()) throwRejection('验证码已过期，请重新获取')
  smsCodes.delete(telephone)
}

/**
 * Sets the password for a phone number. Rejects the request if the SMS code is wrong, or if the password doesn't have
 * six digits.
 */
export function setPassword(
  db: Database,
  { telephone, password, smsCode }: { telephone: string; password: string; smsCode: string },
) {
  if (!/^\d{6}$/.test(password)) throwRejection('密码须为6位数字')
  consumeSmsCode(db, telephone, smsCode)
  getPasswordHashes(db).set(telephone, hashPassword(telephone, password))
}
