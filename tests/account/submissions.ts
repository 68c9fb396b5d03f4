import type { Page } from '@playwright/test'
import { cardOf, REVIEW } from '../../server/database/account/cards.ts'
import { verifyPhone } from '../../server/account/phones.ts'
import { preferencesOf } from '../../server/database/account/preferences.ts'
import { users, getSeedUser, type SeedUserKey } from '../../server/core/users.ts'
import type { Database } from '../../server/core/database.ts'
import { findReferrer } from '../../server/database/referral/referrer.ts'
import { pickFiles, photo } from '../support/album.ts'
import { submissionList } from '../support/submissionList.ts'
import { onTop, tap, tapWith } from '../support/onScreen.ts'

const NEW = '13912345678'
const field = (on: Page, placeholder: string) => onTop(on).getByPlaceholder(placeholder)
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
    what: 'a first phone number',
    address: '/pages/profile/login/Login?state=bind&code=1',
    user: 'plain',
    records: { isBindTel: 0 },
    prepare,
    fill: enterPhone,
    send: (on) => tap(on, '确定'),
    call: 'bindTel',
    count: (one) => Number(own(one, 'plain').telephone === NEW),
  },
  {
    what: 'another phone number',
    address: '/pages/profile/login/Login?state=bind&code=0',
    prepare,
    fill: enterPhone,
    send: (on) => tap(on, '确定'),
    call: 'setUserTelephoneNumber',
    count: (one) => Number(own(one).telephone === NEW),
  },
  {
    what: 'a password',
    address: '/pages/profile/passwordSetting/PasswordSetting?phoneCode=65&phone=81230000',
    prepare,
    async fill(on) {
      await field(on, '请输入密码').fill('135790')
      await field(on, '请确认密码').fill('135790')
      await enterCode(on, '81230000')
    },
    send: (on) => tap(on, '确定'),
    call: 'forgetThePassword',
    count(one) {
      try {
        verifyPhone(one, { telephone: '81230000', countryCode: '65' }, '135790')
        return 1
      } catch {
        return 0
      }
    },
    except: { login: 'it is set without a login' },
  },
  {
    what: 'the own profile',
    address: '/pages/home/mineInfo/MineInfo',
    fill: (on) => onTop(on).getByRole('radio', { name: '男' }).check(),
    send: (on) => tap(on, '保存'),
    call: 'operationUserInfo',
    count: (one) => Number(preferencesOf(one, own(one).userId).sex === 0),
  },
  {
    what: 'the business card',
    address: '/pages/profile/peopleCard/peopleCard',
    fill: (on) => onTop(on).getByLabel('职业').fill('园艺师'),
    send: (on) => tap(on, '确定'),
    call: 'buessinessSetting',
    count: (one) => Number(cardOf(one, own(one).userId).profession === '园艺师'),
  },
  {
    what: 'a WeChat code for the card',
    address: '/pages/profile/weChatMa/WeChatMa?qrStatus=null&qrCodeUrl=',
    fill: (on) => pickFiles(on, () => tapWith(on, '选择图片'), photo('code')),
    send: (on) => tap(on, '确认上传'),
    call: 'uploadQRCode',
    count: (one) => Number(cardOf(one, own(one).userId).review === REVIEW.PENDING),
  },
  {
    what: 'another referrer',
    address: '/pages/profile/reference/Reference',
    fill: (on) => field(on, '推荐人只能修改一次').fill('13800001003'),
    send: (on) => tap(on, '确定修改'),
    call: 'changeRecommond',
    count: (one) => Number(findReferrer(one, own(one).userId)?.referrer.telephone === '13800001003'),
  },
  {
    what: 'the wish to delete the account',
    address: '/pages/profile/logoutReason/LogoutReason',
    user: 'plain',
    async fill(on) {
      await onTop(on).getByRole('radio', { name: '其他' }).check()
      await onTop(on).getByLabel('您的理由').fill('换了新账号')
    },
    send: (on) => tap(on, '确认注销'),
    call: 'calmCreateOrder',
    count: (one) => Number(own(one, 'plain').deletion !== undefined),
    typed: '换了新账号',
  },
])
