import type { ShortVideo } from './shortVideos'
import type { World } from '../../core/world'
import { listening } from '../lessons/listening'

/** Plays so far, those of this world included. */
export const playsOf = (world: World, { id, plays }: ShortVideo) =>
  plays + (listening(world).plays.get(`video ${id}`) ?? 0)
