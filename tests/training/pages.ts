import { pageList } from '../support/pageList.ts'

const at = (page: string) => `/pages/profile/${page}`
const HANDED = JSON.stringify({ currentTicket: { id: 201, subtitle: '亲子沟通复训' } })

export default pageList([
  { address: at('trainingCampList/TrainingCampList'), shows: '亲子沟通两日实训营' },
  { address: at('aiShortVideoList/AIShortVideoList'), shows: 'AI短视频创作实战课' },
  { address: at('landingTraining/LandingTraining?id=83'), shows: '已购买 (VL83-' },
  { address: at('aiShortVideo/Detail?id=95'), shows: '立即购买' },
  { address: at('addPeers/AddPeers?id=72'), shows: '学历证明' },
  { address: at('aiShortVideo/SignUp?id=95'), shows: '合计：¥2580' },
  { address: at('accMealOrder/AccMealOrder?ticketId=83'), shows: '合计：¥560.00' },
  { address: at('aiShortVideo/AccMealOrder?ticketId=95'), shows: '餐费(可选)' },
  { address: at('accMealOrder/AccMealOrderDetail?ticketId=82'), shows: '单间补差' },
  { address: at('aiShortVideo/AccMealOrderDetail?ticketId=96'), shows: '支付时间' },
  { address: at('myNewTickets/MyNewTickets?id=87&type=purchase'), shows: '等待支付' },
  { address: at('myTickets/MyTickets?id=82'), shows: '添加同行人' },
  { address: at('ticketPurchase/TicketPurchase'), shows: '点击购买' },
  { address: at('ticketDetail/TicketDetail?id=82'), shows: '住宿餐费报名' },
  { address: at('signUp/SignUp?showTeacher=true'), records: { ticketAdmin: HANDED }, shows: '点击选择助教老师' },
  { address: at('ticketForm/TicketForm?id=82'), shows: '陆晓雯' },
  { address: at('resultDetail/ResultDetail?status=200'), shows: '退票申请已提交' },
  { address: at('outMoney/OutMoney'), shows: '退票理由' },
  { address: at('teacherAssistants/TeacherAssistants?type=ticket'), shows: '林慧' },
])
