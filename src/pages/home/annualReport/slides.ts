import type { YearReport } from '@/apis/records/campaigns'
import { REPORT_YEAR } from '@/features/campaigns/yearReport'
import { readTime } from '@/utils/dates'

/** A line's plain and highlighted parts take turns, the plain one first. */
export type Line = Array<string | number>
const line = (plain: TemplateStringsArray, ...values: Array<string | number | undefined>): Line =>
  plain.flatMap((part, i) => (i < values.length ? [part, values[i] ?? 0] : [part]))

/** Stands in a line where the number of all members rolls. */
export const COUNTER = '{counter}'
const USUAL_REGISTRANTS = 11_723_024

/** For each digit the numbers that roll by: once round, then on to the digit. */
export const counterStrips = (registrants?: number) =>
  [...String(registrants || USUAL_REGISTRANTS)].map((digit) =>
    Array.from({ length: 11 + Number(digit) }, (_, step) => step % 10),
  )

interface Slide {
  name: 'greeting' | 'time' | 'keyword' | 'lessons' | 'together' | 'medals' | 'closing'
  ground?: string
  paragraphs: Line[][]
}

function greeting({ nickName = '', registerTime, peerDay }: YearReport): Line[][] {
  const hello = [line`Hi～亲爱的${nickName}`, line`与你一起在Velmora学习`]
  const days = [line`我们第一次在Velmora相遇，`, line`很幸运与你同行${peerDay}天`]
  const met = readTime(registerTime)
  if (Number.isNaN(met.getTime())) return [hello, days]
  return [
    [...hello, line`已经${REPORT_YEAR - met.getFullYear()}年了！`],
    [line`${met.getFullYear()}年${met.getMonth() + 1}月${met.getDate()}日，`, ...days],
  ]
}

const time = ({ learnTime = 0, integral, surpass }: YearReport) => [
  [
    [`${REPORT_YEAR}年中，Velmora一共`],
    line`陪伴你${Math.ceil(learnTime / 1440)}天`,
    line`获得了${integral}学分`,
    line`超过了${surpass}名学员`,
  ],
  [line`加油，你的每一步都在向`, line`健康靠拢！`],
]

function lessons({ learnTime = 0, repeatedCourseTitle, ...counts }: YearReport): Line[][] {
  const all = [
    line`人生的下半场，拼的是健康`,
    line`今年，你在Velmora一共学习了`,
    line`${Math.ceil(learnTime / 60)}个小时`,
    line`${counts.courseNumber}堂课程`,
    line`${counts.audioNumber}条健康音频`,
    line`${counts.videoNumber}个健康小视频`,
    line`${counts.publicNumber}篇健康科普`,
  ]
  if (!repeatedCourseTitle) return [all]
  return [
    all,
    [
      line`${repeatedCourseTitle}`,
      line`是你重复收听最多的一节课`,
      line`这节课一定对你很重要`,
      line`它让你发生了什么转变呢？`,
    ],
  ]
}

const TOGETHER = [
  [[`${REPORT_YEAR}年，你与`, COUNTER, '名学员'], line`一同见证了Velmora的：`],
  [
    line`${15}次软件功能升级更新`,
    line`${103}个健康观念小视频`,
    line`${106}篇健康公益科普图文`,
    line`来自16届实战班${23712}名学员`,
    line`……`,
  ],
  [line`今年，与Velmora一起共同成长，`, line`让温暖同行，健康常伴！`],
]

const medals = ({ medalList, medalCount }: YearReport) =>
  medalList?.length ? [[line`每一份努力都不会被辜负`, line`今年，你一共获得${medalCount}枚勋章`]] : []

const closing = ({ peerDay }: YearReport) => [
  [line`Velmora已经陪伴你${peerDay}天`],
  [line`新的一年，与你健康相伴，我们一起并肩同行`],
]

const ground = (name: string) => `/static/annual/bg_${name}_2023.png`

export const slidesOf = (report: YearReport): Slide[] => [
  { name: 'greeting', ground: ground('two'), paragraphs: greeting(report) },
  { name: 'time', ground: ground('three'), paragraphs: time(report) },
  { name: 'keyword', ground: report.pageNum, paragraphs: [] },
  { name: 'lessons', ground: ground('five'), paragraphs: lessons(report) },
  { name: 'together', ground: ground('six'), paragraphs: TOGETHER },
  { name: 'medals', ground: ground('seven'), paragraphs: medals(report) },
  { name: 'closing', ground: report.witticism?.imgUrl, paragraphs: closing(report) },
]
