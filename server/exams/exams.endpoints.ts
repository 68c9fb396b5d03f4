/** The mock server's descriptions of the exams, which users read before they register or take the online exam. */

import { defineEndpoints } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getQrCodePath } from '../core/pictures/qrCode'
import { exams, ONLINE_EXAM, requireExam } from '../database/exams/exams'
import { getExamState, PASS_MARK } from '../database/exams/examState'
import { QUESTIONS_PER_PAPER } from '../database/exams/questionBank'
import { MINUTES_TO_PAY } from '../database/exams/registrations'
import { toNumberedParagraphs } from './numberedParagraphs'

const REGISTRATION_RULES = [
  '请使用本人的真实姓名和身份证号报名，支付成功后无法修改。',
  '请提前准备好报名表所需的照片。',
  `订单请在${MINUTES_TO_PAY}分钟内支付，超时将自动关闭。`,
  '纸质证书将寄往报名时填写的通信地址。',
]
const EXAM_RULES = [
  '题库练习不限次数，进度会自动保存。',
  `模拟考试和正式考试各${QUESTIONS_PER_PAPER}道题，满分100分，${PASS_MARK}分及格。`,
  '多选题全部选对才得分；答过的题目不能返回修改。',
  '中途退出不保留考试进度，未通过可以重新考试。',
  '通过正式考试后即可领取证书。',
]

export default defineEndpoints({
  /** Whether the list of exams has a second tab, the learning zone, with lessons and teaching materials. */
  showLearningState: () => true,
  /** Where users find the teaching materials: in cloud storage, in a folder with a password. */
  getCertCourseware: () => ({ storageAddress: 'https://pan.example.com/s/velmora-exam', password: 'k7m2' }),

  /** The exams for which a user can register. */
  examRegistrationList: ({ fields }) =>
    paginate(exams, fields.currentPage, fields.pageSize).map(({ id, title, picture }) => ({
      id,
      title,
      imgList: picture, // A single picture, despite the name.
    })),

  /** One exam, with the rules for its registration. */
  examRegistrationDetail: ({ db, requireUser, fields, origin }) => {
    const exam = requireExam(fields.certExamId)
    return {
      activityType: exam.kind,
      examState: getExamState(db, requireUser().userId, exam),
      imgEntry: exam.picture,
      entryDesc: `<h3>${exam.title}</h3><p>${exam.description}</p>${toNumberedParagraphs(REGISTRATION_RULES)}`,
      /** The QR code of the exam's chat group, which only the online exam has. */
      imgQw: exam === ONLINE_EXAM ? getQrCodePath(`${origin}/group/exam-${exam.id}`) : '',
      titleShare: exam.title,
      shareDesc: exam.description,
      imgShare: exam.picture,
    }
  },

  /** The rules, as plain text. Users read them on the page from which they start the online exam. */
  examRegistrationNotice: ({ fields }) => {
    const exam = requireExam(fields.certExamId)
    return exam === ONLINE_EXAM ? EXAM_RULES.join('\n') : ''
  },
})
