/**
 * For each page, the number of the server's share settings. They contain the title, text and picture of shared links.
 */
export const SHARE_TYPE = {
  COURSES: 4,
  DAILY_AUDIO: 5,
  VIDEOS: 6,
  ARTICLES: 7,
  LECTURES: 12,
  FAMILY_CLASS: 14,
  TEACHER: 16,
  GROWTH_CAMP: 18,
  WEEKLY_NEWS: 29,
} as const
