/** The slides of the yearly report, with their texts. */

import type { YearReport } from '@/apis/records/yearReport'
import { REPORT_YEAR } from '@/features/campaigns/yearReport'
import { parseTime } from '@/utils/dates'

interface Slide {
  name: 'greeting' | 'studyTime' | 'keyword' | 'lessons' | 'together' | 'medals' | 'closing'
  /** The path of a picture. */
  background?: string
  paragraphs: Paragraph[]
}
export type Paragraph = Line[]
type Line = LinePart[]
/** Highlighted parts are the values that the text is about, such as a number of days. */
type LinePart =
  | { kind: 'plain' | 'highlighted'; text: string | number }
  /** The number of the app's users, which `RollingCounter` shows. */
  | { kind: 'userCount' }

const MINUTES_PER_HOUR = 60
const MINUTES_PER_DAY = 24 * MINUTES_PER_HOUR

/**
 * Creates a line whose inserted values are highlighted: in line`学习了${3}天`, that is the 3. Numbers that shouldn't be
 * highlighted are part of the text.
 */
function line(texts: TemplateStringsArray, ...values: Array<string | number | undefined>): Line {
  const parts: Line = []
  texts.forEach((text, index) => {
    parts.push(plain(text))
    // There is one text more than there are values. Numbers that the server hasn't sent are shown as 0.
    if (index < values.length) parts.push({ kind: 'highlighted', text: values[index] ?? 0 })
  })
  return parts
}

const plain = (text: string): LinePart => ({ kind: 'plain', text })

export const getSlides = (report: YearReport): Slide[] => [
  { name: 'greeting', background: getBackground('two'), paragraphs: getGreeting(report) },
  { name: 'studyTime', background: getBackground('three'), paragraphs: getStudyTime(report) },
  // The keyword of the user's year is part of the picture. Despite its name, `pageNum` is the path of this picture.
  { name: 'keyword', background: report.pageNum, paragraphs: [] },
  { name: 'lessons', background: getBackground('five'), paragraphs: getLessons(report) },
  { name: 'together', background: getBackground('six'), paragraphs: COMMUNITY_PARAGRAPHS },
  { name: 'medals', background: getBackground('seven'), paragraphs: getMedals(report) },
  { name: 'closing', background: report.witticism?.imgUrl, paragraphs: getClosing(report) },
]

/** `pageNumber` is a word, and `one` is the cover. The pictures are still those of the report for 2023. */
const getBackground = (pageNumber: string) => `/static/annual/bg_${pageNumber}_2023.png`

function getGreeting({ nickName = '', registerTime, peerDay }: YearReport): Paragraph[] {
  const greeting = [line`Hi～亲爱的${nickName}`, line`与你一起在Velmora学习`]
  const daysTogether = [line`我们第一次在Velmora相遇，`, line`很幸运与你同行${peerDay}天`]
  const registeredAt = parseTime(registerTime)
  const isTimeKnown = !Number.isNaN(registeredAt.getTime())
  if (!isTimeKnown) return [greeting, daysTogether]

  const year = registeredAt.getFullYear()
  const date = line`${year}年${registeredAt.getMonth() + 1}月${registeredAt.getDate()}日，`
  return [
    [...greeting, line`已经${REPORT_YEAR - year}年了！`], // 0 for users who registered in the year of the report
    [date, ...daysTogether],
  ]
}

const getStudyTime = ({ learnTime = 0, integral, surpass }: YearReport): Paragraph[] => [
  [
    [plain(`${REPORT_YEAR}年中，Velmora一共`)],
    line`陪伴你${Math.ceil(learnTime / MINUTES_PER_DAY)}天`,
    line`获得了${integral}学分`,
    line`超过了${surpass}名学员`,
  ],
  [line`加油，你的每一步都在向`, line`健康靠拢！`],
]

function getLessons(report: YearReport): Paragraph[] {
  const { learnTime = 0, courseNumber, audioNumber, videoNumber, publicNumber, repeatedCourseTitle } = report
  const studied = [
    line`人生的下半场，拼的是健康`,
    line`今年，你在Velmora一共学习了`,
    line`${Math.ceil(learnTime / MINUTES_PER_HOUR)}个小时`,
    line`${courseNumber}堂课程`,
    line`${audioNumber}条健康音频`,
    line`${videoNumber}个健康小视频`,
    line`${publicNumber}篇健康科普`,
  ]
  if (!repeatedCourseTitle) return [studied]
  const favorite = [
    line`${repeatedCourseTitle}`,
    line`是你重复收听最多的一节课`,
    line`这节课一定对你很重要`,
    line`它让你发生了什么转变呢？`,
  ]
  return [studied, favorite]
}

const COMMUNITY_PARAGRAPHS: Paragraph[] = [
  [[plain(`${REPORT_YEAR}年，你与`), { kind: 'userCount' }, plain('名学员')], line`一同见证了Velmora的：`],
  [
    line`${15}次软件功能升级更新`,
    line`${103}个健康观念小视频`,
    line`${106}篇健康公益科普图文`,
    line`来自16届实战班${23712}名学员`,
    line`……`,
  ],
  [line`今年，与Velmora一起共同成长，`, line`让温暖同行，健康常伴！`],
]

function getMedals({ medalList, medalCount }: YearReport): Paragraph[] {
  if (!medalList?.length) return []
  return [[line`每一份努力都不会被辜负`, line`今年，你一共获得${medalCount}枚勋章`]]
}

const getClosing = ({ peerDay }: YearReport): Paragraph[] => [
  [line`Velmora已经陪伴你${peerDay}天`],
  [line`新的一年，与你健康相伴，我们一起并肩同行`],
]
