/** The level that each user of the mock server has reached, and the roles that the platform's staff have given them. */

import { defineTable, type Database } from '../../core/database'
import { throwRejection, type Call } from '../../core/endpoints'
import { getOrCreate } from '../../core/lists'
import { getSeedUser, SEED_USER_COUNT, getUsers, type SeedUserKey, type User } from '../../core/users'
import { USER_LEVEL } from '../../../src/apis/records/mineTab'

type Role =
  /** Invites people to classes, and sees statistics of their own sales. */
  | 'sales'
  /** Sees the sales statistics of the whole company. */
  | 'manager'
  /**
   * Invites people to buy columns (series of courses) of the platform and of teams, and sees the buyers' phone numbers.
   */
  | 'teamRecommender'
  /** Recommends the platform's offers, and is rewarded for it. */
  | 'distributor'
  | 'examCandidate'
  | 'volunteer'
  /** Shares the platform's video channel in WeChat. */
  | 'videoSharer'
  /** Sees the exercises of their trainees. */
  | 'coach'
  /** Sees the results of self-checks. */
  | 'selfCheckViewer'
  /** Invites others to a self-check. */
  | 'selfCheckInviter'
  /** Has a business card. */
  | 'cardOwner'
  /** Can add a WeChat QR code to the business card. */
  | 'cardQrCodeOwner'
  /** Reviews the app for an app store. The app hides many features from these accounts. */
  | 'reviewer'

const DEFAULT_ROLES: Role[] = ['selfCheckViewer', 'selfCheckInviter']
const CARD_ROLES: Role[] = ['cardOwner', 'cardQrCodeOwner']

/** Users of the seed data have the level `LEARNER` and the default roles, unless this list says otherwise. */
const SEED_LEVELS_AND_ROLES: Array<{ user: SeedUserKey; level?: number; roles: Role[] }> = [
  {
    user: 'main',
    level: USER_LEVEL.PARENT_COACH,
    roles: [
      ...DEFAULT_ROLES,
      ...CARD_ROLES,
      'sales',
      'manager',
      'teamRecommender',
      'distributor',
      'examCandidate',
      'volunteer',
      'coach',
    ],
  },
  {
    user: 'teamLeader',
    level: USER_LEVEL.TEAM_LEADER,
    roles: [...DEFAULT_ROLES, ...CARD_ROLES, 'teamRecommender', 'distributor', 'examCandidate'],
  },
  { user: 'customer', roles: ['selfCheckViewer'] },
  { user: 'learner', roles: [] },
  {
    user: 'salesperson',
    roles: [...DEFAULT_ROLES, ...CARD_ROLES, 'sales', 'distributor'],
  },
  {
    user: 'teacher',
    level: USER_LEVEL.PARENT_COACH,
    roles: [...DEFAULT_ROLES, ...CARD_ROLES, 'coach', 'distributor'],
  },
  {
    user: 'videoSharer',
    roles: [...DEFAULT_ROLES, ...CARD_ROLES, 'videoSharer', 'distributor'],
  },
  { user: 'passedExaminee', roles: [...DEFAULT_ROLES, 'examCandidate'] },
  { user: 'certifiedExaminee', roles: [...DEFAULT_ROLES, 'examCandidate'] },
  { user: 'reviewer', roles: [...DEFAULT_ROLES, 'reviewer', 'distributor'] },
  { user: 'newUser', level: USER_LEVEL.NEW, roles: DEFAULT_ROLES },
]

const getLevelByUser = defineTable((db) => {
  // This runs with the first request for a level. By then, others may have registered, who have the level `NEW`.
  const seedUsers = getUsers(db).slice(0, SEED_USER_COUNT)
  const levelByUser = new Map<number, number>()
  for (const { userId } of seedUsers) levelByUser.set(userId, USER_LEVEL.LEARNER)
  for (const { user, level } of SEED_LEVELS_AND_ROLES) {
    if (level !== undefined) levelByUser.set(getSeedUser(db, user).userId, level)
  }
  return levelByUser
})

const getRolesByUser = defineTable((db) => {
  const rolesByUser = new Map<number, Set<Role>>()
  for (const { user, roles } of SEED_LEVELS_AND_ROLES) rolesByUser.set(getSeedUser(db, user).userId, new Set(roles))
  return rolesByUser
})

export const getLevel = (db: Database, userId: number): number => getLevelByUser(db).get(userId) ?? USER_LEVEL.NEW

export const getRoles = (db: Database, userId: number): Set<Role> =>
  getOrCreate(getRolesByUser(db), userId, () => new Set(DEFAULT_ROLES))

/** Whether a user has a role. Guests, whose id is `undefined`, have none. */
export const hasRole = (db: Database, userId: number | undefined, role: Role) =>
  userId !== undefined && getRoles(db, userId).has(role)

export const addRole = (db: Database, userId: number, role: Role) => getRoles(db, userId).add(role)

/** Returns the current user, or rejects the request if they don't have the role. */
export function requireRole({ db, requireUser }: Call, role: Role, rejectionMessage = '暂无权限'): User {
  const user = requireUser()
  if (!hasRole(db, user.userId, role)) throwRejection(rejectionMessage)
  return user
}

/**
 * Whether a user receives rewards in money, as sales staff and team recommenders do. All other users receive health
 * beans.
 */
export const isRewardedInMoney = (db: Database, userId: number) =>
  hasRole(db, userId, 'sales') || hasRole(db, userId, 'teamRecommender')
