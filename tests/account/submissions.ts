import type { Page } from '@playwright/test'
import { QR_CODE_STATUS } from '../../src/apis/records/account.ts'
import { getBusinessCard } from '../../server/database/account/businessCards.ts'
import { verifyPhone } from '../../server/account/phones.ts'
import { getPreferences } from '../../server/database/account/preferences.ts'
import { users, getSeedUser, type SeedUserKey } from '../../server/core/users.ts'
import type { Database } from '../../server/core/database.ts'
import { findReferrer } from '../../server/database/referral/referrer.ts'
import { pickFiles, createPhoto } from '../support/album.ts'
import { submissionList } from '../support/submissionList.ts'
import { getTopPage, tap, tapContaining } from '../support/pageActions.ts'

const NEW = '13912345678'
const field = (on: Page, placeholder: string) => getTopPage(on).getByPlaceholder(placeholder)
const own = (db: Database, who: SeedUserKey = 0) => getSeedUser(db, who)

let db: Database
/** The code is read out of the world, where a phone would show it. */
const prepare = (one: Database) => void (db = one)
async function enterCode(on: Page, phone: string) {
  const { smsCodes } = users(db)
  smsCodes.set(phone, { code: '1234', expiresAt: db.now() + 300_000 })
  await field(on, '请输入验证码').fill('1234')
}
async function enterPhone(on: Page) {
  await field(on, '请输入手机号').fill(NEW)
  await enterCode(on, NEW)
}

export default submissionList([
  {
    title: 'a first phone number',
    path: '/pages/profile/login/Login?state=bind&code=1',
    user: 'newUser',
    localStorage: { isBindTel: 0 },
    prepareDatabase: prepare,
    fillForm: enterPhone,
    submit: (on) => tap(on, '确定'),
    endpoint: 'bindTel',
    countReceived: (one) => Number(own(one, 'newUser').telephone === NEW),
  },
  {
    title: 'another phone number',
    path: '/pages/profile/login/Login?state=bind&code=0',
    prepareDatabase: prepare,
    fillForm: enterPhone,
    submit: (on) => tap(on, '确定'),
    endpoint: 'setUserTelephoneNumber',
    countReceived: (one) => Number(own(one).telephone === NEW),
  },
  {
    title: 'a password',
    path: '/pages/profile/passwordSetting/PasswordSetting?phoneCode=65&phone=81230000',
    prepareDatabase: prepare,
    async fillForm(on) {
      await field(on, '请输入密码').fill('135790')
      await field(on, '请确认密码').fill('135790')
      await enterCode(on, '81230000')
    },
    submit: (on) => tap(on, '确定'),
    endpoint: 'forgetThePassword',
    countReceived(one) {
      try {
        verifyPhone(one, { telephone: '81230000', countryCode: '65' }, '135790')
        return 1
      } catch {
        return 0
      }
    },
    skippedTests: { expiredLogin: 'The password is set without a login.' },
  },
  {
    title: 'the own profile',
    path: '/pages/home/mineInfo/MineInfo',
    fillForm: (on) => getTopPage(on).getByRole('radio', { name: '男' }).check(),
    submit: (on) => tap(on, '保存'),
    endpoint: 'operationUserInfo',
    countReceived: (one) => Number(getPreferences(one, own(one).userId).sex === 0),
  },
  {
    title: 'the business card',
    path: '/pages/profile/peopleCard/peopleCard',
    fillForm: (on) => getTopPage(on).getByLabel('职业').fill('园艺师'),
    submit: (on) => tap(on, '确定'),
    endpoint: 'buessinessSetting',
    countReceived: (one) => Number(getBusinessCard(one, own(one).userId).profession === '园艺师'),
  },
  {
    title: 'a WeChat code for the card',
    path: '/pages/profile/weChatMa/WeChatMa?qrStatus=null&qrCodeUrl=',
    fillForm: (on) => pickFiles(on, () => tapContaining(on, '选择图片'), createPhoto('code')),
    submit: (on) => tap(on, '确认上传'),
    endpoint: 'uploadQRCode',
    countReceived: (one) => Number(getBusinessCard(one, own(one).userId).qrCodeStatus === QR_CODE_STATUS.PENDING),
  },
  {
    title: 'another referrer',
    path: '/pages/profile/reference/Reference',
    fillForm: (on) => field(on, '推荐人只能修改一次').fill('13800001003'),
    submit: (on) => tap(on, '确定修改'),
    endpoint: 'changeRecommond',
    countReceived: (one) => Number(findReferrer(one, own(one).userId)?.referrer.telephone === '13800001003'),
  },
  {
    title: 'the wish to delete the account',
    path: '/pages/profile/logoutReason/LogoutReason',
    user: 'newUser',
    async fillForm(on) {
      await getTopPage(on).getByRole('radio', { name: '其他' }).check()
      await getTopPage(on).getByLabel('您的理由').fill('换了新账号')
    },
    submit: (on) => tap(on, '确认注销'),
    endpoint: 'calmCreateOrder',
    countReceived: (one) => Number(own(one, 'newUser').deletion !== undefined),
    draftText: '换了新账号',
  },
])
