import { formatDuration } from '@/utils/dates'

/** Seconds as `03:25`, from an hour on as `01:03:25`. */
export const formatPlayTime = (seconds: number) => formatDuration(seconds).replace(/^00:/, '')
