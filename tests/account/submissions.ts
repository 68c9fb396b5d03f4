import type { Page } from '@playwright/test'
import { QR_CODE_STATUS } from '../../src/apis/records/account.ts'
import { verifyPhone } from '../../server/account/phones.ts'
import type { Database } from '../../server/core/database.ts'
import { MINUTE } from '../../server/core/time.ts'
import { getSeedUser, getUsers, type SeedUserKey } from '../../server/core/users.ts'
import { getBusinessCard } from '../../server/database/account/businessCards.ts'
import { getPreferences } from '../../server/database/account/preferences.ts'
import { findReferrer } from '../../server/database/referral/referrer.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { getTopPage, tap, tapContaining } from '../support/pageActions.ts'
import { submissionList } from '../support/submissionList.ts'

const NEW_PHONE = '13912345678'
const SINGAPORE_PHONE = { telephone: '81230000', countryCode: '65' }
const PASSWORD = '135790'
const SMS_CODE = '1234'
const NEW_REFERRER_PHONE = '13800001003'
const DELETION_REASON = '换了新账号'

const getField = (page: Page, placeholder: string) => getTopPage(page).getByPlaceholder(placeholder)
const getUserId = (db: Database, user: SeedUserKey = 'main') => getSeedUser(db, user).userId
const countIf = (isReceived: boolean) => (isReceived ? 1 : 0)

/** The database of the current test. `fillForm` doesn't receive it, but needs it for the SMS codes. */
let currentDatabase: Database
function keepDatabase(db: Database) {
  currentDatabase = db
}

/** Acts as if the server had just sent an SMS to this phone number, and enters the code from it. */
async function enterSmsCode(page: Page, telephone: string) {
  const expiresAt = currentDatabase.now() + 5 * MINUTE
  getUsers(currentDatabase).smsCodes.set(telephone, { code: SMS_CODE, expiresAt })
  await getField(page, '请输入验证码').fill(SMS_CODE)
}

async function enterNewPhone(page: Page) {
  await getField(page, '请输入手机号').fill(NEW_PHONE)
  await enterSmsCode(page, NEW_PHONE)
}

function hasPassword(db: Database): boolean {
  try {
    verifyPhone(db, SINGAPORE_PHONE, PASSWORD)
    return true
  } catch {
    return false
  }
}

export default submissionList([
  {
    title: 'a first phone number',
    path: '/pages/profile/login/Login?state=bind&code=1',
    user: 'newUser',
    localStorage: { isBindTel: 0 },
    prepareDatabase: keepDatabase,
    fillForm: enterNewPhone,
    submit: (page) => tap(page, '确定'),
    endpoint: 'bindTel',
    countReceived: (db) => countIf(getSeedUser(db, 'newUser').telephone === NEW_PHONE),
  },
  {
    title: 'another phone number',
    path: '/pages/profile/login/Login?state=bind&code=0',
    prepareDatabase: keepDatabase,
    fillForm: enterNewPhone,
    submit: (page) => tap(page, '确定'),
    endpoint: 'setUserTelephoneNumber',
    countReceived: (db) => countIf(getSeedUser(db, 'main').telephone === NEW_PHONE),
  },
  {
    title: 'a password',
    path: `/pages/profile/passwordSetting/PasswordSetting?phoneCode=65&phone=${SINGAPORE_PHONE.telephone}`,
    prepareDatabase: keepDatabase,
    async fillForm(page) {
      await getField(page, '请输入密码').fill(PASSWORD)
      await getField(page, '请确认密码').fill(PASSWORD)
      await enterSmsCode(page, SINGAPORE_PHONE.telephone)
    },
    submit: (page) => tap(page, '确定'),
    endpoint: 'forgetThePassword',
    countReceived: (db) => countIf(hasPassword(db)),
    skippedTests: { expiredLogin: 'The password is set without a login.' },
  },
  {
    title: "the user's profile",
    path: '/pages/home/mineInfo/MineInfo',
    fillForm: (page) => getTopPage(page).getByRole('radio', { name: '男' }).check(),
    submit: (page) => tap(page, '保存'),
    endpoint: 'operationUserInfo',
    countReceived: (db) => countIf(getPreferences(db, getUserId(db)).sex === 0),
  },
  {
    title: 'the business card',
    path: '/pages/profile/peopleCard/peopleCard',
    fillForm: (page) => getTopPage(page).getByLabel('职业').fill('园艺师'),
    submit: (page) => tap(page, '确定'),
    endpoint: 'buessinessSetting',
    countReceived: (db) => countIf(getBusinessCard(db, getUserId(db)).profession === '园艺师'),
  },
  {
    title: 'a WeChat QR code for the business card',
    path: '/pages/profile/weChatMa/WeChatMa?qrStatus=null&qrCodeUrl=',
    fillForm: (page) => pickFiles(page, () => tapContaining(page, '选择图片'), createPhoto('code')),
    submit: (page) => tap(page, '确认上传'),
    endpoint: 'uploadQRCode',
    countReceived: (db) => countIf(getBusinessCard(db, getUserId(db)).qrCodeStatus === QR_CODE_STATUS.PENDING),
  },
  {
    title: 'another referrer',
    path: '/pages/profile/reference/Reference',
    fillForm: (page) => getField(page, '推荐人只能修改一次').fill(NEW_REFERRER_PHONE),
    submit: (page) => tap(page, '确定修改'),
    endpoint: 'changeRecommond',
    countReceived: (db) => countIf(findReferrer(db, getUserId(db))?.referrer.telephone === NEW_REFERRER_PHONE),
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
    countReceived: (db) => countIf(getSeedUser(db, 'newUser').deletion !== undefined),
    draftText: DELETION_REASON,
  },
])
