import { paginate, sumBy } from '../core/lists'
import { homePage } from '../database/home/homePage'
import { categories } from '../database/lessons/categories'
import { columns, findColumn, membership, PLATFORM_WRITER_ID, type Column } from '../database/lessons/columns'
import { getExpert } from '../database/lessons/experts'
import type { Lesson } from '../database/lessons/lesson'
import { getCatalogueLessons, getStudyCount } from '../database/lessons/lessons'
import { createPastedHtml } from '../database/lessons/pastedHtml'
import { toHtml } from '../database/lessons/toHtml'
import { formatYuan } from '../database/payment/orders'
import { buyStatus, owns, soundFor, type BuyStatus } from '../database/membership/ownership'
import { upgradeFor } from '../database/membership/upgrade'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { svgResponse } from '../core/pictures/svg'
import { drawIntroduction, type Block } from '../core/pictures/introductions'

/** Columns: their courses, their introductions, and the prices of columns and membership. */

const platformColumns = columns.filter(({ writerId }) => writerId === PLATFORM_WRITER_ID)
const getColumn = (id: string) => findColumn(id) ?? rejectRequest('专栏不存在')

const toCourseRow = ({ db, user, origin }: Call, course: Lesson) => ({
  courseId: course.id,
  courseTitle: course.title,
  courseCreateTime: course.publishedAt,
  courseReadCounts: getStudyCount(db, course),
  audioId: course.audioId,
  playAddr: course.path && origin + soundFor(db, user, course).path,
  hasVideo: Boolean(course.video),
  isBuy: course.isFree || buyStatus(db, user, course) !== 'MEMBER' ? 1 : 0,
})

/** Returns the requested page of the courses, in the requested order. */
function toCourseRows(call: Call, courses: Lesson[]) {
  const { order, currentPage, pageSize } = call.fields
  const sortedCourses = order === 'desc' ? [...courses].reverse() : courses
  return paginate(sortedCourses, currentPage, pageSize).map((course) => toCourseRow(call, course))
}

/** What the user has bought of a column. `SINGLE` means one or more of its courses. */
function getColumnStatus({ db, user }: Call, { id }: Column): BuyStatus {
  const status = buyStatus(db, user, { id: 0, columnId: id })
  if (status !== 'MEMBER') return status
  const hasCourse = getCatalogueLessons('course', id).some((course) => owns(db, user?.userId, 'courses', course.id))
  return hasCourse ? 'SINGLE' : 'MEMBER'
}

const createMembershipIntroduction = (): Block[] => [
  { hero: '/static/cover/family-1.png', title: membership.name, line: '一次加入，终身陪伴全家学习' },
  { heading: '加入以后，这些专栏都能学' },
  ...platformColumns.map(({ cover, name, subtitle }) => ({ picture: cover, title: name, line: subtitle })),
  { heading: '每天十分钟就够' },
  {
    points: [
      '音频、视频和图文，做饭、坐车时都能听',
      '学完写一写家里的变化，老师会来看',
      '新课上线，会员直接学，不用再买',
    ],
  },
  { heading: '放心加入' },
  {
    points: [
      '付款前会再次确认金额，健康豆可以抵扣',
      '加入后有专属助教，有问题随时问',
      '已经买过专栏？七天内补差价就能升级',
    ],
  },
]

function createColumnIntroduction({ cover, name, subtitle, introduction, expertId }: Column): Block[] {
  const expert = getExpert(expertId)
  return [
    { hero: cover, title: name, line: subtitle },
    ...introduction.trim().split('\n').map(toBlock),
    { heading: '主讲老师' },
    { picture: expert.avatar, title: `${expert.name} · ${expert.job}`, line: expert.motto },
  ]
}

const LIST_ITEM = /^(- |\d\. )/
/** Converts a line of an introduction, which is written in Markdown. */
function toBlock(line: string): Block {
  if (line.startsWith('## ')) return { heading: line.slice(3) }
  if (LIST_ITEM.test(line)) return { points: [line.replace(LIST_ITEM, '')] }
  return { text: line }
}

/**
 * The introduction of this column ends with a text that editors have pasted from another website, with unusual HTML.
 */
const COLUMN_WITH_PASTED_TEXT = 12

export default defineEndpoints({
  '/introductions/*': {
    raw(_, { pathParam }) {
      const column = findColumn(pathParam.replace('.svg', ''))
      const blocks = column ? createColumnIntroduction(column) : createMembershipIntroduction()
      return svgResponse(drawIntroduction(blocks))
    },
  },

  getCourseList: (call) => {
    const { columnId, categoryId, cateId } = call.fields
    const column = Number(columnId) ? getColumn(columnId) : undefined
    const allCourses = column
      ? getCatalogueLessons('course', column.id)
      : platformColumns
          .flatMap(({ id }) => getCatalogueLessons('course', id))
          .sort((a, b) => a.publishedAt - b.publishedAt)
    const courses = allCourses.filter((course) => !Number(categoryId) || course.categoryId === Number(categoryId))
    return {
      cateName: homePage(call.db).sections.find((section) => section.cateId === Number(cateId))?.name,
      courseList: toCourseRows(call, courses),
      columnList: platformColumns.map(({ id, name }) => ({ code: id, value: name })),
      categoryPojoList: categories.map(({ id, name }) => ({ code: id, value: name })),
      readCounts: sumBy(platformColumns, (platformColumn) => platformColumn.studyCount),
    }
  },

  getFamousTeacherCourseList: (call) => {
    const column = getColumn(call.fields.ownerId)
    const expert = getExpert(column.expertId)
    const courses = getCatalogueLessons('course', column.id)
    return {
      courseList: toCourseRows(call, courses),
      total: courses.length,
      teacherInfo: {
        teacherLogo: expert.avatar,
        headTitle: expert.job,
        expertName: expert.name,
        vision: column.subtitle,
        readCounts: column.studyCount,
      },
    }
  },

  getTeacherDetail: (call) => {
    const { db, user, fields, origin } = call
    const column = getColumn(fields.columnId)
    const userBuyStatus = getColumnStatus(call, column)
    const expert = getExpert(column.expertId)
    const sample = getCatalogueLessons('course', column.id).find(({ path }) => path)
    const upgrade = upgradeFor(db, user?.userId)
    return {
      vipprice: column.writerId === PLATFORM_WRITER_ID ? formatYuan(upgrade.price) : null,
      columnPrice: formatYuan(column.price),
      userBuyStatus,
      countDown: userBuyStatus === 'COLUMN' ? upgrade.secondsLeft : 0,
      audioPlayAddress: sample ? origin + sample.path : '',
      audioId: sample ? 60_000 + column.id : 0,
      duration: sample?.seconds ?? 0,
      audioIntroduction: sample ? `先听一段：${sample.title}` : '',
      courseIntroduction:
        toHtml(column.introduction, origin) + (column.id === COLUMN_WITH_PASTED_TEXT ? createPastedHtml(origin) : ''),
      teacherIntroduction: toHtml(`## ${expert.name} · ${expert.job}\n${expert.biography.trim()}`, origin),
      teacherLogo: column.cover,
      shareTitle: column.name,
      shareContent: column.subtitle,
      shareLogo: column.cover.replace('/cover/', '/square/'),
    }
  },

  introduction: (call) => {
    const { db, user, fields, origin } = call
    const isMembership = fields.type === '1'
    if (!isMembership) {
      const column = getColumn(fields.columnId)
      const status = getColumnStatus(call, column)
      return {
        columnId: column.id,
        columnName: column.name,
        countDown: 0,
        introduceImg: `${origin}/introductions/${column.id}.svg`,
        purchased: status === 'VIP' || status === 'COLUMN' ? 1 : 0,
        price: formatYuan(column.price),
      }
    }
    const { price, secondsLeft } = upgradeFor(db, user?.userId)
    const isVip = Boolean(user?.isVip)
    return {
      columnId: homePage(db).mainColumnId,
      columnName: membership.name,
      countDown: isVip ? 0 : secondsLeft,
      introduceImg: `${origin}/introductions/member.svg`,
      purchased: isVip ? 1 : 0,
      price: formatYuan(price),
    }
  },

  buyFreeVip: ({ db, requireUser }) => {
    const user = requireUser()
    if (user.isVip) rejectRequest('您已经是会员了')
    if (upgradeFor(db, user.userId).price > 0) rejectRequest('暂不符合免费升级条件')
    user.isVip = true
  },
})
