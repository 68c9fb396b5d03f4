import {
  otherCanSeeTelephone,
  parentCardSetting,
  pushCourseSetup,
  pushFansSetup,
  selfCheckTabSetting,
} from '@/apis/account'
import type { AccountSettings } from '@/apis/records/account'

/** A setting that the server keeps. */
export interface SettingToggle {
  title: string
  tips: string
  /** Reviewers see only these. */
  forAll?: boolean
  isOn(settings: AccountSettings): boolean
  send(on: boolean): Promise<unknown>
}

export const isSet = (flag: unknown) => Number(flag) === 1
const DAILY_TOTAL_ONLY = 2

export const SWITCHES: SettingToggle[] = [
  {
    title: '课程推送',
    tips: '(关闭后您将无法收到最新课程)',
    forAll: true,
    isOn: ({ pushSetup }) => isSet(pushSetup?.pushCourse),
    send: (on) => pushCourseSetup({ pushCourse: Number(on) }),
  },
  {
    title: '查看名片',
    tips: '(关闭后不显示推荐人名片)',
    isOn: ({ userinfo }) => isSet(userinfo?.openParentCard),
    send: (on) => parentCardSetting({ openParentCard: Number(on) }),
  },
  {
    title: '帮助人数通知',
    tips: '(关闭后每天只会收到新增帮助人数总数)',
    isOn: ({ pushSetup }) => isSet(pushSetup?.pushFans),
    send: (on) => pushFansSetup({ pushFans: on ? 1 : DAILY_TOTAL_ONLY }),
  },
  {
    title: '自检表权限',
    tips: '(关闭后推荐人将无法看到您的自检表)',
    isOn: ({ userinfo }) => isSet(userinfo?.selfchecktab),
    send: (on) => selfCheckTabSetting({ selfchecktab: Number(on) }),
  },
  {
    title: '电话权限',
    tips: '(关闭后推荐人将无法看到您的电话号码)',
    isOn: ({ userinfo }) => userinfo?.otherCanSeetelephone === 1,
    send: (on) => otherCanSeeTelephone({ otherCanSeetelephonePrm: Number(on) }),
  },
]
