import { rejectRequest, type Call } from '../../core/endpoints'
import { users, getSeedUser, SEED_USER_COUNT, type User, type SeedUserKey } from '../../core/users'
import { getOrCreate } from '../../core/lists'
import { defineTable, type Database } from '../../core/database'

/** A member's level, and what the staff have allowed them. */

type Role =
  /** Invites to classes, and has sheets of their own sales. */
  | 'sales'
  /** Sees the whole company's sheets. */
  | 'manager'
  | 'teamRecommender'
  /** Earns rewards by recommending. */
  | 'distributor'
  | 'examCandidate'
  | 'volunteer'
  | 'videoSharer'
  /** Follows the trainings of others. */
  | 'coach'
  /** Sees the results of self-checks. */
  | 'checkResults'
  /** Invites others to a self-check. */
  | 'checkSharing'
  | 'businessCard'
  /** May put a WeChat code on the card. */
  | 'cardCode'
  /** An account for the app stores, from which much is hidden. */
  | 'reviewer'

export const LEVEL = { NEW: 1, LEARNER: 3, TEAM_LEADER: 25, PARENT_COACH: 28 } as const

interface Standing {
  level: number
  roles: Set<Role>
}

const EVERYBODY: Role[] = ['checkResults', 'checkSharing']
const CARD: Role[] = ['businessCard', 'cardCode']
const SEEDS: Array<[who: SeedUserKey, level: number, roles: Role[]]> = [
  [
    0,
    LEVEL.PARENT_COACH,
    [...CARD, 'sales', 'manager', 'teamRecommender', 'distributor', 'examCandidate', 'volunteer', 'coach'],
  ],
  [1, LEVEL.TEAM_LEADER, [...CARD, 'teamRecommender', 'distributor', 'examCandidate']],
  [5, LEVEL.LEARNER, [...CARD, 'sales', 'distributor']],
  [7, LEVEL.PARENT_COACH, [...CARD, 'coach', 'distributor']],
  [8, LEVEL.LEARNER, [...CARD, 'videoSharer', 'distributor']],
  [10, LEVEL.LEARNER, ['examCandidate']],
  [11, LEVEL.LEARNER, ['examCandidate']],
  ['reviewer', LEVEL.LEARNER, ['reviewer', 'distributor']],
  ['newUser', LEVEL.NEW, []],
]

/** Who lacks what everybody else has. */
const WITHHELD: Array<[who: SeedUserKey, role: Role]> = [
  [2, 'checkSharing'],
  [3, 'checkResults'],
  [3, 'checkSharing'],
]

const standing = (level: number, roles: Role[] = []): Standing => ({ level, roles: new Set([...EVERYBODY, ...roles]) })

const standings = defineTable((db) => {
  const learners = users(db).all.slice(0, SEED_USER_COUNT)
  const all = new Map<number, Standing>([
    ...learners.map(({ userId }) => [userId, standing(LEVEL.LEARNER)] as const),
    ...SEEDS.map(([who, level, roles]) => [getSeedUser(db, who).userId, standing(level, roles)] as const),
  ])
  for (const [who, role] of WITHHELD) all.get(getSeedUser(db, who).userId)?.roles.delete(role)
  return all
})

/** It may be changed in place: `standingOf(world, userId).roles.add('volunteer')`. */
export function standingOf(db: Database, userId: number): Standing {
  return getOrCreate(standings(db), userId, () => standing(LEVEL.NEW))
}

export const holds = (db: Database, userId: number | undefined, role: Role) =>
  userId !== undefined && standingOf(db, userId).roles.has(role)

/** Sales staff and team recommenders are rewarded in money, all others in beans. */
export const earnsMoney = (db: Database, userId: number) =>
  holds(db, userId, 'sales') || holds(db, userId, 'teamRecommender')

/** The caller, who has to have the role. */
export function callerAs({ db, requireUser }: Call, role: Role, words = '暂无权限'): User {
  const user = requireUser()
  return holds(db, user.userId, role) ? user : rejectRequest(words)
}
