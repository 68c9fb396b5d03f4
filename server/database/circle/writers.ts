/** The seed users who write posts and comments. Seed data refer to them by name, so that conversations can be read. */

import type { Database } from '../../core/database'
import { getSeedUser, type User } from '../../core/users'

/** In the order of `SEED_USERS` in `core/users.ts`, where one of them has a longer nickname. */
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

export type WriterName = (typeof WRITERS)[number]

export const getWriter = (db: Database, name: WriterName): User => getSeedUser(db, WRITERS.indexOf(name))
