import { DAILY_FAN_SUMMARY } from '../../src/apis/records/account'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { inMilliseconds } from '../core/time'
import { getPreferences, type Preferences } from '../database/account/preferences'
import { hasRole } from '../database/account/roles'
import { findReferrer } from '../database/referral/referrer'

/** The user's settings, and the profile with their sex and birthday. */

const ON = 1
const OFF = 0

/**
 * The app reads and writes the profile with the same endpoint. With this operation it reads the profile, and with any
 * other operation it writes the profile.
 */
const READ_PROFILE = '1'

type SettingName = Exclude<keyof Preferences, 'sex' | 'birthday'>

/** Creates a handler that switches a setting on or off. The app sends the new value in the field `fieldName`. */
const createSettingHandler =
  (setting: SettingName, fieldName: string, offValue = OFF) =>
  ({ db, fields, requireUser }: Call) => {
    const preferences = getPreferences(db, requireUser().userId)
    const newValue = Number(fields[fieldName])
    if (newValue !== ON && newValue !== offValue) rejectRequest('设置有误')
    preferences[setting] = newValue === ON
    return true
  }

export default defineEndpoints({
  /** Despite its name, this endpoint returns the user's settings. */
  aboutus: ({ db, requireUser }) => {
    const { userId } = requireUser()
    const preferences = getPreferences(db, userId)
    const referral = findReferrer(db, userId)
    return {
      recommend: referral && {
        nickname: referral.referrer.nickName,
        telephone: referral.referrer.telephone,
        lockStatus: Number(referral.isLocked),
      },
      showRecommend: Number(!hasRole(db, userId, 'reviewer')),
      userinfo: {
        openBusinesscard: Number(hasRole(db, userId, 'businessCard')),
        openParentCard: Number(preferences.seesReferrerCard),
        selfchecktab: Number(preferences.showsSelfChecks),
        otherCanSeetelephone: Number(preferences.showsPhone),
      },
      pushSetup: {
        pushCourse: Number(preferences.notifiesOfCourses),
        pushFans: preferences.notifiesOfEachFan ? ON : DAILY_FAN_SUMMARY,
      },
    }
  },

  pushCourseSetup: createSettingHandler('notifiesOfCourses', 'pushCourse'),
  pushFansSetup: createSettingHandler('notifiesOfEachFan', 'pushFans', DAILY_FAN_SUMMARY),
  parentCardSetting: createSettingHandler('seesReferrerCard', 'openParentCard'),
  selfCheckTabSetting: createSettingHandler('showsSelfChecks', 'selfchecktab'),
  otherCanSeeTelephone: createSettingHandler('showsPhone', 'otherCanSeetelephonePrm'),

  /** The platform's own phone number. */
  introduce: () => ({ telephone: '400-000-1090' }),

  operationUserInfo: ({ db, fields, requireUser }) => {
    const { userId, nickName, headImgUrl } = requireUser()
    const preferences = getPreferences(db, userId)
    if (fields.type === READ_PROFILE) {
      const { sex, birthday } = preferences
      return { headImg: headImgUrl, userName: nickName, sex, birthday: inMilliseconds(birthday) }
    }
    if (!/^[01]$/.test(fields.sex)) rejectRequest('性别有误')
    const isBirthdayValid = /^-?\d+$/.test(fields.birthday) && Number(fields.birthday) <= db.now()
    if (!isBirthdayValid) rejectRequest('出生日期有误')
    preferences.sex = Number(fields.sex)
    preferences.birthday = Number(fields.birthday)
    return null
  },
})
