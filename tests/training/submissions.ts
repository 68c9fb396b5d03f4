import { REFUND_STATUS } from '../../src/apis/records/training.ts'
import type { Database } from '../../server/core/database.ts'
import { orders } from '../../server/database/payment/orders.ts'
import { findValidTicket } from '../../server/training/electronicTickets.ts'
import { submissionList } from '../support/submissionList.ts'
import { anyButton, onTop, tap } from '../support/onScreen.ts'
import { at } from './walking.ts'

const closed = (kind: string) => (db: Database) =>
  orders(db).filter((order) => order.kind === kind && order.userId === 1001 && order.state === 'closed').length

export default submissionList([
  {
    what: 'an application for a refund',
    address: at('ticketForm/TicketForm?id=82'),
    fill: (on) => onTop(on).getByRole('textbox').fill('临时要出差'),
    send: (on) => tap(on, '提交'),
    call: 'refundTicket',
    count: (db) => Number(findValidTicket(db, 1001, 82)?.refundStatus === REFUND_STATUS.APPLIED),
    typed: '临时要出差',
  },
  {
    what: 'the end of an unpaid ticket order',
    address: at('myNewTickets/MyNewTickets?id=87&type=purchase'),
    fill: (on) => anyButton(on, '取消订单').isEnabled(),
    send: (on) => tap(on, '取消订单'),
    call: 'closeOrder',
    count: closed('training'),
    typed: null,
  },
  {
    what: 'the end of an unpaid electronic ticket',
    address: at('ticketDetail/TicketDetail?id=203'),
    fill: (on) => anyButton(on, '取消订单').isEnabled(),
    send: (on) => tap(on, '取消订单'),
    call: 'closeTicketOrder',
    count: closed('electronicTicket'),
    typed: null,
  },
])
