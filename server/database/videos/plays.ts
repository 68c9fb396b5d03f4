import type { ShortVideo } from './shortVideos'
import type { Database } from '../../core/database'
import { getReportedPlayCount } from '../player/playbackRecords'

/** Returns the number of plays, with those that the app has reported since the mock server started. */
export function countPlays(db: Database, { id, initialPlayCount }: ShortVideo): number {
  return initialPlayCount + getReportedPlayCount(db, 'video', id)
}
