import {
  sendPhoneVisibility,
  sendReferrerCard,
  sendCourseNotifications,
  sendFanNotifications,
  sendSelfCheckVisibility,
} from '@/apis/account'
import { DAILY_FAN_SUMMARY, type AccountSettings } from '@/apis/records/account'

/** A setting that the server stores, and that the user can switch on and off. */
export interface SettingToggle {
  title: string
  /** Says what happens when the setting is off. */
  tips: string
  /** Whether the app stores' reviewers see this setting. All other users see every setting. */
  isVisibleToReviewers?: boolean
  /** Reads the setting from the server's response. */
  readValue(settings: AccountSettings): boolean
  sendValue(isOn: boolean): Promise<unknown>
}

/** The server sends the flags as 0 and 1, either as numbers or as strings. */
export const isFlagOn = (flag: unknown) => Number(flag) === 1

export const COURSE_NOTIFICATIONS: SettingToggle = {
  title: '课程推送',
  tips: '(关闭后您将无法收到最新课程)',
  isVisibleToReviewers: true,
  readValue: ({ pushSetup }) => isFlagOn(pushSetup?.pushCourse),
  sendValue: (isOn) => sendCourseNotifications({ pushCourse: Number(isOn) }),
}

export const REFERRER_CARD: SettingToggle = {
  title: '查看名片',
  tips: '(关闭后不显示推荐人名片)',
  readValue: ({ userinfo }) => isFlagOn(userinfo?.openParentCard),
  sendValue: (isOn) => sendReferrerCard({ openParentCard: Number(isOn) }),
}

export const FAN_NOTIFICATIONS: SettingToggle = {
  title: '帮助人数通知',
  tips: '(关闭后每天只会收到新增帮助人数总数)',
  readValue: ({ pushSetup }) => isFlagOn(pushSetup?.pushFans),
  // If this is off, the user gets one summary a day.
  sendValue: (isOn) => sendFanNotifications({ pushFans: isOn ? 1 : DAILY_FAN_SUMMARY }),
}

export const SELF_CHECK_VISIBILITY: SettingToggle = {
  title: '自检表权限',
  tips: '(关闭后推荐人将无法看到您的自检表)',
  readValue: ({ userinfo }) => isFlagOn(userinfo?.selfchecktab),
  sendValue: (isOn) => sendSelfCheckVisibility({ selfchecktab: Number(isOn) }),
}

export const PHONE_VISIBILITY: SettingToggle = {
  title: '电话权限',
  tips: '(关闭后推荐人将无法看到您的电话号码)',
  // Not `isFlagOn`: unlike the other flags, this one doesn't count if it is the string '1'.
  readValue: ({ userinfo }) => userinfo?.otherCanSeetelephone === 1,
  sendValue: (isOn) => sendPhoneVisibility({ otherCanSeetelephonePrm: Number(isOn) }),
}

/** In the order in which the page shows them. */
export const SETTING_TOGGLES = [
  COURSE_NOTIFICATIONS,
  REFERRER_CARD,
  FAN_NOTIFICATIONS,
  SELF_CHECK_VISIBILITY,
  PHONE_VISIBILITY,
]
