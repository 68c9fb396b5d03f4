/** Routes of pages for trainings, their orders, and electronic tickets. */

import { profilePage } from '../support/routes.ts'

/** The page of a ticket, from which the user buys it. For the ids, see `TRAINING_ID`. */
export const trainingPage = (id: number) => profilePage(`landingTraining/LandingTraining?id=${id}`)
export const signUpPage = (id: number) => profilePage(`addPeers/AddPeers?id=${id}`)

/** The page of an order that the user can pay or cancel. */
export const unpaidOrderPage = (id: number) => profilePage(`myNewTickets/MyNewTickets?id=${id}&type=purchase`)
export const paidOrderPage = (id: number) => profilePage(`myNewTickets/MyNewTickets?id=${id}&type=check`)

/** The form with which the user orders lodging and meals. */
export const lodgingPage = (ticketId: number) => profilePage(`accMealOrder/AccMealOrder?ticketId=${ticketId}`)
export const lodgingOrderPage = (ticketId: number) =>
  profilePage(`accMealOrder/AccMealOrderDetail?ticketId=${ticketId}`)

/** The page of a ticket for a refresher course. For the ids, see `REFRESHER_ID`. */
export const electronicTicketPage = (id: number) => profilePage(`ticketDetail/TicketDetail?id=${id}`)

/** The form with which the user applies for a refund of an electronic ticket. */
export const refundFormPage = (id: number) => profilePage(`ticketForm/TicketForm?id=${id}`)
