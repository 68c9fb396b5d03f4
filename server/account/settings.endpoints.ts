/** The endpoints for the user's settings, and for the profile with their sex and birthday. */

import { DAILY_FAN_SUMMARY } from '../../src/apis/records/account'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { sendAsMilliseconds } from '../core/time'
import { getPreferences, SEX, type Preferences } from '../database/account/preferences'
import { hasRole } from '../database/account/roles'
import { findReferrer } from '../database/referral/referrer'

const ON = 1
const OFF = 0

/** `operationUserInfo` reads the profile if the app sends this `type`, and writes it if the app sends any other. */
const READ_PROFILE = '1'

type SettingName = Exclude<keyof Preferences, 'sex' | 'birthday'>

/** Creates a handler that switches a setting on or off. The app sends the new value in the field `fieldName`. */
const createSettingHandler =
  (setting: SettingName, fieldName: string, offValue = OFF) =>
  ({ db, fields, requireUser }: Call) => {
    const preferences = getPreferences(db, requireUser().userId)
    const newValue = fields[fieldName]
    if (newValue !== String(ON) && newValue !== String(offValue)) throwRejection('设置有误')
    preferences[setting] = newValue === String(ON)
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
      // The app hides the referrer from the reviewers of app stores.
      showRecommend: Number(!hasRole(db, userId, 'reviewer')),
      userinfo: {
        openBusinesscard: Number(hasRole(db, userId, 'cardOwner')),
        openParentCard: Number(preferences.seesReferrerCard),
        selfchecktab: Number(preferences.sharesSelfChecksWithReferrer),
        otherCanSeetelephone: Number(preferences.sharesPhoneWithReferrer),
      },
      pushSetup: {
        pushCourse: Number(preferences.wantsCourseNotifications),
        pushFans: preferences.wantsNotificationPerFan ? ON : DAILY_FAN_SUMMARY,
      },
    }
  },

  pushCourseSetup: createSettingHandler('wantsCourseNotifications', 'pushCourse'),
  // Users who don't want a notification for each new fan get a daily summary, so this setting has no plain "off".
  pushFansSetup: createSettingHandler('wantsNotificationPerFan', 'pushFans', DAILY_FAN_SUMMARY),
  parentCardSetting: createSettingHandler('seesReferrerCard', 'openParentCard'),
  selfCheckTabSetting: createSettingHandler('sharesSelfChecksWithReferrer', 'selfchecktab'),
  otherCanSeeTelephone: createSettingHandler('sharesPhoneWithReferrer', 'otherCanSeetelephonePrm'),

  /** The platform's own phone number. */
  introduce: () => ({ telephone: '400-000-1090' }),

  /** Reads the user's profile or changes it, depending on `type`. */
  operationUserInfo: (call) => (call.fields.type === READ_PROFILE ? readProfile(call) : writeProfile(call)),
})

function readProfile({ db, requireUser }: Call) {
  const { userId, nickName, headImgUrl } = requireUser()
  const { sex, birthday } = getPreferences(db, userId)
  return { headImg: headImgUrl, userName: nickName, sex, birthday: sendAsMilliseconds(birthday) }
}

function writeProfile({ db, fields, requireUser }: Call) {
  const preferences = getPreferences(db, requireUser().userId)
  const isSexValid = Object.values(SEX).some((code) => String(code) === fields.sex)
  if (!isSexValid) throwRejection('性别有误')
  // In ms since 1970, so the number is negative for earlier birthdays.
  const isBirthdayValid = /^-?\d+$/.test(fields.birthday) && Number(fields.birthday) <= db.now()
  if (!isBirthdayValid) throwRejection('出生日期有误')
  preferences.sex = Number(fields.sex)
  preferences.birthday = Number(fields.birthday)
  return null
}
