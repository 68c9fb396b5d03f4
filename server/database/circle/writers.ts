import type { Database } from '../../core/database'
import { getSeedUser, type User } from '../../core/users'

/**
 * The seed users who write posts and comments, in the order of the users in `core/users.ts`. One has a longer nickname
 * there.
 */
export const WRITERS = [
  '小鹿妈妈',
  '晨晨爸爸',
  '暖暖',
  '山间清风',
  '豆豆的外婆',
  '向日葵',
  '木木同学',
  '林老师',
  '糖糖妈',
  '大海爸爸',
  '安安',
  '橙子妈妈',
  '秋水',
  '石头爸',
  '云朵姐姐',
  '乐乐奶奶',
] as const

/** Seed data name their writers, so that a conversation can be read. */
export type WriterName = (typeof WRITERS)[number]

export const getWriter = (db: Database, name: WriterName): User => getSeedUser(db, WRITERS.indexOf(name))
