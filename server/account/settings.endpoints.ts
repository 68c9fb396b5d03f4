import { referrerOf } from '../world/referral/referrer'
import { preferencesOf, type Preferences } from '../world/account/preferences'
import { holds } from '../world/account/standing'
import { family, refuse, type Call } from '../core/family'
import { inMs } from '../core/time'

const ON = 1
const OFF = 0
const DAILY_TOTAL = 2
const READ = '1'

type Switch = Exclude<keyof Preferences, 'sex' | 'birthday'>

const switching =
  (name: Switch, field: string, off = OFF) =>
  ({ world, fields, me }: Call) => {
    const own = preferencesOf(world, me().userId)
    if (![String(ON), String(off)].includes(fields[field])) refuse(1, '设置有误')
    own[name] = Number(fields[field]) === ON
    return true
  }

export default family({
  aboutus: ({ world, me }) => {
    const { userId } = me()
    const own = preferencesOf(world, userId)
    const brought = referrerOf(world, userId)
    return {
      recommend: brought && {
        nickname: brought.referrer.nickName,
        telephone: brought.referrer.telephone,
        lockStatus: Number(brought.locked),
      },
      showRecommend: Number(!holds(world, userId, 'reviewer')),
      userinfo: {
        openBusinesscard: Number(holds(world, userId, 'businessCard')),
        openParentCard: Number(own.seesReferrerCard),
        selfchecktab: Number(own.showsSelfChecks),
        otherCanSeetelephone: Number(own.showsPhone),
      },
      pushSetup: { pushCourse: Number(own.coursePushes), pushFans: own.fanPushes ? ON : DAILY_TOTAL },
    }
  },

  pushCourseSetup: switching('coursePushes', 'pushCourse'),
  parentCardSetting: switching('seesReferrerCard', 'openParentCard'),
  pushFansSetup: switching('fanPushes', 'pushFans', DAILY_TOTAL),
  selfCheckTabSetting: switching('showsSelfChecks', 'selfchecktab'),
  otherCanSeeTelephone: switching('showsPhone', 'otherCanSeetelephonePrm'),

  introduce: () => ({ telephone: '400-000-1090' }),

  operationUserInfo: ({ world, fields, me }) => {
    const { userId, nickName, headImgUrl } = me()
    const own = preferencesOf(world, userId)
    if (fields.type === READ)
      return { headImg: headImgUrl, userName: nickName, sex: own.sex, birthday: inMs(own.birthday) }
    if (!/^[01]$/.test(fields.sex)) refuse(1, '性别有误')
    if (!/^-?\d+$/.test(fields.birthday) || Number(fields.birthday) > world.now()) refuse(1, '出生日期有误')
    Object.assign(own, { sex: Number(fields.sex), birthday: Number(fields.birthday) })
    return null
  },
})
