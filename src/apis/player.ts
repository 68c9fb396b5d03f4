/** The endpoint from which the audio player gets its recordings. */

import { endpoint } from './endpoint'
import type { PlayerItem } from './records/player'

/** A recording, with the ids of the ones before and after it. */
export const audioPlayNext = endpoint<PlayerItem | null>('/vlmr/web/study/v1.0/audioPlayNext')
