import { seeded } from '../../core/members'
import { keptIn } from '../../core/rows'
import { slice, type World } from '../../core/world'

/** What members have told of themselves, and their switches. */
export interface Preferences {
  /** 0 male, 1 female. */
  sex?: number
  birthday?: number
  coursePushes: boolean
  /** Else they hear only each day's total of new fans. */
  fanPushes: boolean
  seesReferrerCard: boolean
  /** To their referrer, as is the phone. */
  showsSelfChecks: boolean
  showsPhone: boolean
}

const AT_FIRST: Preferences = {
  coursePushes: true,
  fanPushes: true,
  seesReferrerCard: true,
  showsSelfChecks: true,
  showsPhone: true,
}

const preferences = slice(
  (world) =>
    new Map<number, Preferences>([
      [seeded(world, 0).userId, { ...AT_FIRST, sex: 1, birthday: new Date(1988, 4, 16).getTime() }],
      [seeded(world, 8).userId, { ...AT_FIRST, showsSelfChecks: false, showsPhone: false }],
    ]),
)

export function preferencesOf(world: World, userId: number): Preferences {
  return keptIn(preferences(world), userId, () => ({ ...AT_FIRST }))
}
