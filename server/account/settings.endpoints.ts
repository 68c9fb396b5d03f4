import { findReferrer } from '../database/referral/referrer'
import { preferencesOf, type Preferences } from '../database/account/preferences'
import { holds } from '../database/account/standing'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { inMilliseconds } from '../core/time'

/** The user's settings, and their sex and birthday. */

const ON = 1
const OFF = 0
/** For the notifications about new fans, the app sends this instead of `OFF`: they get one summary a day. */
const DAILY_SUMMARY = 2
/** The code with which the app reads the profile. With another one, it writes the profile. */
const READ = '1'

type ToggleName = Exclude<keyof Preferences, 'sex' | 'birthday'>

/** Creates the handler for a setting that can be switched on and off. `field` is its name in the call. */
const createToggle =
  (name: ToggleName, field: string, offValue = OFF) =>
  ({ db, fields, requireUser }: Call) => {
    const preferences = preferencesOf(db, requireUser().userId)
    if (![String(ON), String(offValue)].includes(fields[field])) rejectRequest('设置有误')
    preferences[name] = Number(fields[field]) === ON
    return true
  }

export default defineEndpoints({
  aboutus: ({ db, requireUser }) => {
    const { userId } = requireUser()
    const preferences = preferencesOf(db, userId)
    const referral = findReferrer(db, userId)
    return {
      recommend: referral && {
        nickname: referral.referrer.nickName,
        telephone: referral.referrer.telephone,
        lockStatus: Number(referral.locked),
      },
      showRecommend: Number(!holds(db, userId, 'reviewer')),
      userinfo: {
        openBusinesscard: Number(holds(db, userId, 'businessCard')),
        openParentCard: Number(preferences.seesReferrerCard),
        selfchecktab: Number(preferences.showsSelfChecks),
        otherCanSeetelephone: Number(preferences.showsPhone),
      },
      pushSetup: {
        pushCourse: Number(preferences.coursePushes),
        pushFans: preferences.fanPushes ? ON : DAILY_SUMMARY,
      },
    }
  },

  pushCourseSetup: createToggle('coursePushes', 'pushCourse'),
  parentCardSetting: createToggle('seesReferrerCard', 'openParentCard'),
  pushFansSetup: createToggle('fanPushes', 'pushFans', DAILY_SUMMARY),
  selfCheckTabSetting: createToggle('showsSelfChecks', 'selfchecktab'),
  otherCanSeeTelephone: createToggle('showsPhone', 'otherCanSeetelephonePrm'),

  introduce: () => ({ telephone: '400-000-1090' }),

  operationUserInfo: ({ db, fields, requireUser }) => {
    const { userId, nickName, headImgUrl } = requireUser()
    const preferences = preferencesOf(db, userId)
    if (fields.type === READ) {
      const { sex, birthday } = preferences
      return { headImg: headImgUrl, userName: nickName, sex, birthday: inMilliseconds(birthday) }
    }
    if (!/^[01]$/.test(fields.sex)) rejectRequest('性别有误')
    const isBirthdayValid = /^-?\d+$/.test(fields.birthday) && Number(fields.birthday) <= db.now()
    if (!isBirthdayValid) rejectRequest('出生日期有误')
    Object.assign(preferences, { sex: Number(fields.sex), birthday: Number(fields.birthday) })
    return null
  },
})
