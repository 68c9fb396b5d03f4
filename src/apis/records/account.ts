/**
 * The user's account: its deletion, the profile, the settings and the business card. Also the guides and introductions
 * that the user can open there. Field names are the server's.
 */

import type { CodeOf } from '@/utils/codes'

// Deletion

/** The codes with which the endpoints about the deletion reject requests if no deletion is pending. */
export const DELETION_ERROR = {
  /** The user hasn't asked for the deletion, or has canceled it. */
  NOT_PENDING: 20003,
  /** The cooling-off period has ended, and the account is gone. All other endpoints then respond with `USER_LOGOUT`. */
  ACCOUNT_DELETED: 20004,
} as const

/** The time in which the user can still cancel the deletion of their account. */
export interface CoolingOff {
  /** The number of seconds until the account is deleted. */
  countDown?: number
  /** The student number (学号) of the account. */
  studentId?: string
}

// Profile, settings and business card

export interface Profile {
  headImg?: string
  userName?: string
  /** 0: male, 1: female. */
  sex?: number
  /** Midnight in the time zone where the user entered it, so read it with `toBirthday`. 0 if there is no birthday. */
  birthday?: number
}

/** 1 if the setting is on. Some endpoints send the number as a string. */
type SettingFlag = number | string
export interface AccountSettings {
  /** The user's referrer, with fewer fields than `Referrer` in `mineTab.ts`. */
  recommend?: { nickname?: string; telephone?: string; lockStatus?: number }
  /** Whether the user can change the referrer. Even then, they can't if `lockStatus` is 1. */
  showRecommend?: SettingFlag
  userinfo?: {
    /** Whether the user has a business card. This isn't a setting. */
    openBusinesscard?: SettingFlag
    /** Whether the user sees the business card of the referrer. */
    openParentCard?: SettingFlag
    /** Whether the referrer sees the user's self-checks. */
    selfchecktab?: SettingFlag
    /** Whether the referrer sees the user's phone number. */
    otherCanSeetelephone?: SettingFlag
  }
  pushSetup?: {
    /** Whether the user gets notifications about new courses. */
    pushCourse?: SettingFlag
    /** 1 for a notification about each new fan, or `DAILY_FAN_SUMMARY`. */
    pushFans?: SettingFlag
  }
}

/** The value of `pushFans` for one summary a day instead of a notification about each new fan. */
export const DAILY_FAN_SUMMARY = 2

/** How far the platform's staff have come with reviewing the QR code on a business card. */
export const QR_CODE_STATUS = { NONE: 0, PENDING: 1, APPROVED: 2, REJECTED: 3 } as const

export interface BusinessCard {
  headimgurl?: string
  realname?: string
  telphone?: string
  /** The phone number of the account, which is used if `telphone` is empty. */
  tel?: string
  profession?: string
  address?: string
  /** 1 if the user's fans can see the card. */
  beUse?: number
  /** Whether the user can add a WeChat QR code to the card. */
  qrCodeAuthority?: boolean
  qrStatus?: CodeOf<typeof QR_CODE_STATUS>
  qrCodeUrl?: string
}

// Guides and introductions

export interface UsageGuideRecord {
  useGuideTitle?: string
  useGuideContent?: string
  /** The URL of the video. */
  origurl?: string
  /** The picture that is shown before the video plays. */
  bdimgPath?: string
  /** The length of the video in seconds. */
  resourceDuration?: number
}

/** An introduction to one of the platform's offers, which the sales staff share. */
export interface BusinessIntroductionRecord {
  id: number
  name?: string
  logo?: string
  content?: string
}
