import { getSeedUser } from '../../server/core/users.ts'
import { gain } from '../../server/database/membership/ownership.ts'
import { submissionList } from '../support/submissionList.ts'
import { getButtonAnywhere, expectText, tap } from '../support/pageActions.ts'

const BUYER = 2
const UPGRADE = '免费升级vip会员'
const OPENING_MS = 1500
const READING_MS = 8000

export default submissionList([
  {
    title: 'a free upgrade to the membership',
    path: '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP',
    user: BUYER,
    prepareDatabase(db) {
      for (const id of [11, 12, 13, 14]) gain(db, getSeedUser(db, BUYER).userId, 'columns', id)
    },
    fillForm: (on) => expectText(on, UPGRADE),
    async submit(on) {
      // It is read once an attempt, and stays open over a login.
      const accept = getButtonAnywhere(on, /我已阅读并同意/)
      if (!(await accept.isVisible())) await tap(on, UPGRADE)
      const opened = accept.waitFor({ timeout: OPENING_MS }).then(
        () => true,
        () => false,
      )
      if (await opened) await accept.click({ timeout: READING_MS })
    },
    endpoint: 'buyFreeVip',
    countReceived: (db) => Number(getSeedUser(db, BUYER).isVip),
    hasNoInput: true,
  },
])
