import { pageList } from '../support/pageList.ts'

const at = (page: string) => `/pages/profile/${page}`
const HANDED = JSON.stringify({ currentTicket: { id: 201, subtitle: '亲子沟通复训' } })

export default pageList([
  { path: at('trainingCampList/TrainingCampList'), expectedText: '亲子沟通两日实训营' },
  { path: at('aiShortVideoList/AIShortVideoList'), expectedText: 'AI短视频创作实战课' },
  { path: at('landingTraining/LandingTraining?id=83'), expectedText: '已购买 (VL83-' },
  { path: at('aiShortVideo/Detail?id=95'), expectedText: '立即购买' },
  { path: at('addPeers/AddPeers?id=72'), expectedText: '学历证明' },
  { path: at('aiShortVideo/SignUp?id=95'), expectedText: '合计：¥2580' },
  { path: at('accMealOrder/AccMealOrder?ticketId=83'), expectedText: '合计：¥560.00' },
  { path: at('aiShortVideo/AccMealOrder?ticketId=95'), expectedText: '餐费(可选)' },
  { path: at('accMealOrder/AccMealOrderDetail?ticketId=82'), expectedText: '单间补差' },
  { path: at('aiShortVideo/AccMealOrderDetail?ticketId=96'), expectedText: '支付时间' },
  { path: at('myNewTickets/MyNewTickets?id=87&type=purchase'), expectedText: '等待支付' },
  { path: at('myTickets/MyTickets?id=82'), expectedText: '添加同行人' },
  { path: at('ticketPurchase/TicketPurchase'), expectedText: '点击购买' },
  { path: at('ticketDetail/TicketDetail?id=82'), expectedText: '住宿餐费报名' },
  {
    path: at('signUp/SignUp?showTeacher=true'),
    localStorage: { ticketAdmin: HANDED },
    expectedText: '点击选择助教老师',
  },
  { path: at('ticketForm/TicketForm?id=82'), expectedText: '陆晓雯' },
  { path: at('resultDetail/ResultDetail?status=200'), expectedText: '退票申请已提交' },
  { path: at('outMoney/OutMoney'), expectedText: '退票理由' },
  { path: at('teacherAssistants/TeacherAssistants?type=ticket'), expectedText: '林慧' },
])
