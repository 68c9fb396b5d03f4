import {
  otherCanSeeTelephone,
  parentCardSetting,
  pushCourseSetup,
  pushFansSetup,
  selfCheckTabSetting,
} from '@/apis/account'
import type { AccountSettings } from '@/apis/records/account'

/** A setting that the server stores, and that the user can switch on and off. */
export interface SettingToggle {
  title: string
  tips: string
  /** Without this, reviewers don't see the setting. */
  isForReviewers?: boolean
  /** Reads the setting from the server's response. */
  readValue(settings: AccountSettings): boolean
  sendValue(isOn: boolean): Promise<unknown>
}

/** The server's code for one summary a day instead of a notification for each new fan. */
const DAILY_SUMMARY = 2

/** Whether a flag of the server is set. It may be a number or a text. */
export const isSet = (flag: unknown) => Number(flag) === 1

export const SETTING_TOGGLES: SettingToggle[] = [
  {
    title: '课程推送',
    tips: '(关闭后您将无法收到最新课程)',
    isForReviewers: true,
    readValue: ({ pushSetup }) => isSet(pushSetup?.pushCourse),
    sendValue: (isOn) => pushCourseSetup({ pushCourse: Number(isOn) }),
  },
  {
    title: '查看名片',
    tips: '(关闭后不显示推荐人名片)',
    readValue: ({ userinfo }) => isSet(userinfo?.openParentCard),
    sendValue: (isOn) => parentCardSetting({ openParentCard: Number(isOn) }),
  },
  {
    title: '帮助人数通知',
    tips: '(关闭后每天只会收到新增帮助人数总数)',
    readValue: ({ pushSetup }) => isSet(pushSetup?.pushFans),
    sendValue: (isOn) => pushFansSetup({ pushFans: isOn ? 1 : DAILY_SUMMARY }),
  },
  {
    title: '自检表权限',
    tips: '(关闭后推荐人将无法看到您的自检表)',
    readValue: ({ userinfo }) => isSet(userinfo?.selfchecktab),
    sendValue: (isOn) => selfCheckTabSetting({ selfchecktab: Number(isOn) }),
  },
  {
    title: '电话权限',
    tips: '(关闭后推荐人将无法看到您的电话号码)',
    readValue: ({ userinfo }) => userinfo?.otherCanSeetelephone === 1,
    sendValue: (isOn) => otherCanSeeTelephone({ otherCanSeetelephonePrm: Number(isOn) }),
  },
]
