import type { ShortVideo } from './shortVideos'
import type { Database } from '../../core/database'
import { getPlayCountSinceStart } from '../player/playbackRecords'

/** Returns the number of plays, with those that the app has reported since the mock server started. */
export function countPlays(db: Database, { id, initialPlayCount }: ShortVideo): number {
  return initialPlayCount + getPlayCountSinceStart(db, 'video', id)
}
