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

/** A text is highlighted if it is a value that the line is about, such as a number of days. */
type LinePart =
  | { kind: 'plain' | 'highlighted'; text: string | number }
  /** The number of the app's users, which `RollingCounter` shows. */
  | { kind: 'userCount' }

const MINUTES_PER_HOUR = 60
const MINUTES_PER_DAY = 24 * MINUTES_PER_HOUR

/** Creates a line, for example `line('学习了', highlight(3), '天')`. */
const line = (...parts: Array<string | LinePart>): Line =>
  parts.map((part) => (typeof part === 'string' ? { kind: 'plain', text: part } : part))

/** Creates a highlighted text for a line. Numbers that the server hasn't sent are shown as 0. */
const highlight = (value: string | number = 0): LinePart => ({ kind: 'highlighted', text: value })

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

/** Returns the path of a background. `pageNumber` is a word, such as `two`. The pictures are still those for 2023. */
const getBackground = (pageNumber: string) => `/static/annual/bg_${pageNumber}_2023.png`

function getGreeting({ nickName = '', registerTime, peerDay }: YearReport): Paragraph[] {
  const greeting = [line('Hi～亲爱的', highlight(nickName)), line('与你一起在Velmora学习')]
  const daysTogether = [line('我们第一次在Velmora相遇，'), line('很幸运与你同行', highlight(peerDay), '天')]
  const registeredAt = parseTime(registerTime)
  const isTimeKnown = !Number.isNaN(registeredAt.getTime())
  if (!isTimeKnown) return [greeting, daysTogether]

  const year = registeredAt.getFullYear()
  const month = registeredAt.getMonth() + 1
  const day = registeredAt.getDate()
  const yearsTogether = REPORT_YEAR - year // New users see a 0 here.
  return [
    [...greeting, line('已经', highlight(yearsTogether), '年了！')],
    [line(highlight(year), '年', highlight(month), '月', highlight(day), '日，'), ...daysTogether],
  ]
}

const getStudyTime = ({ learnTime: studyMinutes = 0, integral, surpass }: YearReport): Paragraph[] => [
  [
    line(`${REPORT_YEAR}年中，Velmora一共`),
    line('陪伴你', highlight(Math.ceil(studyMinutes / MINUTES_PER_DAY)), '天'),
    line('获得了', highlight(integral), '学分'),
    line('超过了', highlight(surpass), '名学员'),
  ],
  [line('加油，你的每一步都在向'), line('健康靠拢！')],
]

function getLessons(report: YearReport): Paragraph[] {
  const { learnTime: studyMinutes = 0, courseNumber, audioNumber, videoNumber, publicNumber } = report
  const studied = [
    line('人生的下半场，拼的是健康'),
    line('今年，你在Velmora一共学习了'),
    line(highlight(Math.ceil(studyMinutes / MINUTES_PER_HOUR)), '个小时'),
    line(highlight(courseNumber), '堂课程'),
    line(highlight(audioNumber), '条健康音频'),
    line(highlight(videoNumber), '个健康小视频'),
    line(highlight(publicNumber), '篇健康科普'),
  ]
  if (!report.repeatedCourseTitle) return [studied]
  const favorite = [
    line(highlight(report.repeatedCourseTitle)),
    line('是你重复收听最多的一节课'),
    line('这节课一定对你很重要'),
    line('它让你发生了什么转变呢？'),
  ]
  return [studied, favorite]
}

/** What happened in the app in that year. A new `REPORT_YEAR` needs new numbers here. */
const COMMUNITY_PARAGRAPHS: Paragraph[] = [
  [line(`${REPORT_YEAR}年，你与`, { kind: 'userCount' }, '名学员'), line('一同见证了Velmora的：')],
  [
    line(highlight(15), '次软件功能升级更新'),
    line(highlight(103), '个健康观念小视频'),
    line(highlight(106), '篇健康公益科普图文'),
    line('来自16届实战班', highlight(23712), '名学员'),
    line('……'),
  ],
  [line('今年，与Velmora一起共同成长，'), line('让温暖同行，健康常伴！')],
]

function getMedals({ medalList, medalCount }: YearReport): Paragraph[] {
  if (!medalList?.length) return []
  return [[line('每一份努力都不会被辜负'), line('今年，你一共获得', highlight(medalCount), '枚勋章')]]
}

const getClosing = ({ peerDay }: YearReport): Paragraph[] => [
  [line('Velmora已经陪伴你', highlight(peerDay), '天')],
  [line('新的一年，与你健康相伴，我们一起并肩同行')],
]
