import type { ShortVideo } from './shortVideos'
import type { Database } from '../../core/database'
import { listening } from '../lessons/listening'

/** The number of plays: the initial one, and those since the mock server has started. */
export const playsOf = (db: Database, { id, plays }: ShortVideo) =>
  plays + (listening(db).plays.get(`video ${id}`) ?? 0)
