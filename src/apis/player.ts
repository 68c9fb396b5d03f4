/** The endpoint from which the audio player gets its next lesson. */

import { endpoint } from './endpoint'
import type { PlayNext } from './records/player'

export const audioPlayNext = endpoint<PlayNext | null>('/vlmr/web/study/v1.0/audioPlayNext')
