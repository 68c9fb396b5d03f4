import { getGiftPackageList } from '@/apis/catalogue'
import { toList } from '@/utils/lists'
import { formatCount } from '@/utils/numbers'
import type { GiftPackage } from './giftPackages'

/** A course of a gift package, as the page shows it. */
export interface PackageCourse {
  id: number
  title: string
  duration: string
  viewCount: number | string
  hasRecording: boolean
  isLocked: boolean
}

/** Loads the courses of a package. The server rejects this request until the user has claimed the package. */
export async function loadPackageCourses({ giftId, isSequential }: GiftPackage): Promise<PackageCourse[]> {
  const response = await getGiftPackageList({ giftId })
  return toList(response?.giftPackagePojoList).map((course) => ({
    id: course.courseId,
    title: course.courseTitle,
    duration: formatCourseDuration(course.duration),
    viewCount: formatCount(course.courseReadCounts ?? 0),
    hasRecording: Boolean(course.playAddr),
    isLocked: isSequential && !course.unlock,
  }))
}

/** `00:05:30` becomes `05分30秒`. The digits stay as the server has sent them. */
export function formatCourseDuration(duration: string | undefined): string {
  if (!duration) return '0分0秒'
  const [seconds, minutes = '0', hours = '0'] = duration.split(':').reverse()
  const hoursText = Number(hours) > 0 ? `${hours}时` : ''
  return `${hoursText}${minutes}分${seconds}秒`
}
