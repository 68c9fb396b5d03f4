import type { ShortVideo } from './shortVideos'
import type { Database } from '../../core/database'
import { listening } from '../lessons/listening'

/** Returns the number of plays, which includes those that the app has reported since the mock server has started. */
export function countPlays(db: Database, { id, initialPlayCount }: ShortVideo): number {
  const reportedCount = listening(db).plays.get(`video ${id}`) ?? 0
  return initialPlayCount + reportedCount
}
