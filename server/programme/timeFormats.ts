/** The formats in which the endpoints of the class programme send dates and times. */

import { formatChinaTime } from '../core/time'

/** Returns a text such as `2024-03-05`. */
export const formatDate = (time: number) => formatChinaTime(time).slice(0, '2024-03-05'.length)

/** Returns a text such as `03-05`. */
export const formatMonthAndDay = (time: number) => formatDate(time).slice('2024-'.length)

/** Returns a text such as `2024-03-05 19:30`. */
export const formatToMinute = (time: number) => formatChinaTime(time).slice(0, '2024-03-05 19:30'.length)

/** Returns a text such as `2024-03-05T19:30:00+08:00`. */
export const formatIsoTime = (time: number) => `${formatChinaTime(time).replace(' ', 'T')}+08:00`
