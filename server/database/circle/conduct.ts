/**
 * Decides who may write in the learning circle (学习圈), the app's social network, and which words are forbidden. The
 * same rules apply to posts, comments, homework and check-ins.
 */

import { defineTable } from '../../core/database'
import { throwRejection, throwRejectionWithCode, type Call } from '../../core/endpoints'
import { getSeedUser, type SeedUserKey, type User } from '../../core/users'

/** The moderators of the circle, and the users who may not write. */
export const getModeration = defineTable((db) => {
  const getUserIds = (...seedUsers: SeedUserKey[]) => new Set(seedUsers.map((key) => getSeedUser(db, key).userId))
  return {
    moderators: getUserIds('main', 'teacher'),
    /** Users whom a moderator of the circle has muted. */
    muted: getUserIds('muted'),
    /** Users whom the staff has banned from writing, each with the reason. */
    blacklist: new Map<number, string>(),
  }
})

/** Whether the current user is a moderator. */
export const isModerator = ({ db, user }: Call) => Boolean(user && getModeration(db).moderators.has(user.userId))

/** Whether a moderator has muted the current user. */
export const isMuted = ({ db, user }: Call) => Boolean(user && getModeration(db).muted.has(user.userId))

/** Whether the staff has banned the current user from writing. */
export const isBlacklisted = ({ db, user }: Call) => Boolean(user && getModeration(db).blacklist.has(user.userId))

/** Returns the current user, or rejects the request if they aren't a moderator. */
export function requireModerator(call: Call): User {
  const user = call.requireUser()
  if (!isModerator(call)) throwRejection('您没有管理权限')
  return user
}

/** Returns the current user, or rejects the request if they may not write. */
export function requireWriter(call: Call): User {
  const user = call.requireUser()
  if (isBlacklisted(call)) throwRejection('您已被管理员拉黑，无法进行留言')
  if (isMuted(call)) throwRejection('您已被禁言')
  return user
}

/** `SENSITIVE_WORDS` in the app, which then marks the forbidden words in the user's text. */
const FORBIDDEN_WORDS_ERROR = 370042

/** Advertising, and promises of a cure. */
const FORBIDDEN_WORDS = ['加微信', '加我微信', '扫码领', '兼职', '刷单', '代写', '包治百病', '根治', '特效药', '稳赚']

export const findForbiddenWords = (text: string) => FORBIDDEN_WORDS.filter((word) => text.includes(word))
export const rejectForbiddenWords = (): never =>
  throwRejectionWithCode(FORBIDDEN_WORDS_ERROR, '内容中有不合适的词语，请修改后再提交')
