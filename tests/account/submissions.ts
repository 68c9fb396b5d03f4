/** The forms of the account pages. `tests/submissions` submits each of them while something goes wrong. */

import type { Page } from '@playwright/test'
import { QR_CODE_STATUS } from '../../src/apis/records/account.ts'
import { isPasswordCorrect } from '../../server/account/phones.ts'
import type { Database } from '../../server/core/database.ts'
import { MINUTE } from '../../server/core/time.ts'
import { getSeedUser, getSmsCodes } from '../../server/core/users.ts'
import { getBusinessCard } from '../../server/database/account/businessCards.ts'
import { getPreferences, SEX } from '../../server/database/account/preferences.ts'
import { findReferrer } from '../../server/database/referral/referrer.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { getTopPage, tap, tapContaining } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'

const NEW_PHONE = '13912345678'

/** The phone number of the user `singapore`. */
const SINGAPORE_PHONE = '81230000'
const NEW_PASSWORD = '135790'
const SMS_CODE = '1234'

/** The phone number of another user in the seed data. */
const NEW_REFERRER_PHONE = '13800001003'
const DELETION_REASON = '换了新账号'

const getField = (page: Page, placeholder: string) => getTopPage(page).getByPlaceholder(placeholder)
const getMainUserId = (db: Database) => getSeedUser(db, 'main').userId

/** Acts as if the server had just sent `SMS_CODE` to this phone number. */
function storeSmsCode(db: Database, telephone: string) {
  getSmsCodes(db).set(telephone, { code: SMS_CODE, expiresAt: db.now() + 5 * MINUTE })
}

async function enterNewPhone(page: Page) {
  await getField(page, '请输入手机号').fill(NEW_PHONE)
  await getField(page, '请输入验证码').fill(SMS_CODE)
}

// Each form changes a single value, so `countSubmissions` is 0 or 1.
export default defineSubmissions([
  {
    title: 'a first phone number',
    path: '/pages/profile/login/Login?state=bind&code=1', // `code=1`: the user has no phone number yet.
    user: 'newUser',
    localStorage: { isBindTel: 0 },
    prepareDatabase: (db) => storeSmsCode(db, NEW_PHONE),
    fillForm: enterNewPhone,
    submit: (page) => tap(page, '确定'),
    endpoint: 'bindTel',
    countSubmissions: (db) => Number(getSeedUser(db, 'newUser').telephone === NEW_PHONE),
  },
  {
    title: 'another phone number',
    path: '/pages/profile/login/Login?state=bind&code=0', // `code=0`: the user changes their phone number.
    prepareDatabase: (db) => storeSmsCode(db, NEW_PHONE),
    fillForm: enterNewPhone,
    submit: (page) => tap(page, '确定'),
    endpoint: 'setUserTelephoneNumber',
    countSubmissions: (db) => Number(getSeedUser(db, 'main').telephone === NEW_PHONE),
  },
  {
    title: 'a password',
    path: `/pages/profile/passwordSetting/PasswordSetting?phoneCode=65&phone=${SINGAPORE_PHONE}`,
    prepareDatabase: (db) => storeSmsCode(db, SINGAPORE_PHONE),
    async fillForm(page) {
      await getField(page, '请输入密码').fill(NEW_PASSWORD)
      await getField(page, '请确认密码').fill(NEW_PASSWORD)
      await getField(page, '请输入验证码').fill(SMS_CODE)
    },
    submit: (page) => tap(page, '确定'),
    endpoint: 'forgetThePassword',
    countSubmissions: (db) => Number(isPasswordCorrect(db, SINGAPORE_PHONE, NEW_PASSWORD)),
    skippedTests: { expiredLogin: 'The password is set without a login.' },
  },
  {
    title: "the user's profile",
    path: '/pages/home/mineInfo/MineInfo',
    fillForm: (page) => getTopPage(page).getByRole('radio', { name: '男' }).check(),
    submit: (page) => tap(page, '保存'),
    endpoint: 'operationUserInfo',
    countSubmissions: (db) => Number(getPreferences(db, getMainUserId(db)).sex === SEX.MALE),
  },
  {
    title: 'the business card',
    path: '/pages/profile/peopleCard/peopleCard',
    fillForm: (page) => getTopPage(page).getByLabel('职业').fill('园艺师'),
    submit: (page) => tap(page, '确定'),
    endpoint: 'buessinessSetting',
    countSubmissions: (db) => Number(getBusinessCard(db, getMainUserId(db)).profession === '园艺师'),
  },
  {
    title: 'a WeChat QR code for the business card',
    path: '/pages/profile/weChatMa/WeChatMa?qrStatus=null&qrCodeUrl=',
    fillForm: (page) => pickFiles(page, () => tapContaining(page, '选择图片'), createPhoto('code')),
    submit: (page) => tap(page, '确认上传'),
    endpoint: 'uploadQRCode',
    countSubmissions: (db) => Number(getBusinessCard(db, getMainUserId(db)).qrCodeStatus === QR_CODE_STATUS.PENDING),
  },
  {
    title: 'another referrer',
    path: '/pages/profile/reference/Reference',
    fillForm: (page) => getField(page, '推荐人只能修改一次').fill(NEW_REFERRER_PHONE),
    submit: (page) => tap(page, '确定修改'),
    endpoint: 'changeRecommond',
    countSubmissions: (db) => Number(findReferrer(db, getMainUserId(db))?.referrer.telephone === NEW_REFERRER_PHONE),
  },
  {
    title: 'the deletion of the account',
    path: '/pages/profile/logoutReason/LogoutReason',
    user: 'newUser',
    async fillForm(page) {
      await getTopPage(page).getByRole('radio', { name: '其他' }).check()
      await getTopPage(page).getByLabel('您的理由').fill(DELETION_REASON)
    },
    submit: (page) => tap(page, '确认注销'),
    endpoint: 'calmCreateOrder',
    countSubmissions: (db) => Number(getSeedUser(db, 'newUser').deletion !== undefined),
    draftText: DELETION_REASON,
  },
])
