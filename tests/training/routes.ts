import { profilePage } from '../support/routes.ts'

/** The page of a ticket, from which the user buys it. For the ids, see `TRAINING_ID`. */
export const trainingPage = (id: number) => profilePage(`landingTraining/LandingTraining?id=${id}`)
export const signUpPage = (id: number) => profilePage(`addPeers/AddPeers?id=${id}`)
export const lodgingPage = (ticketId: number) => profilePage(`accMealOrder/AccMealOrder?ticketId=${ticketId}`)
/** The page of a paid order. */
export const paidOrderPage = (id: number) => profilePage(`myNewTickets/MyNewTickets?id=${id}&type=check`)

/** The page of a ticket for a refresher course. For the ids, see `REFRESHER_ID`. */
export const electronicTicketPage = (id: number) => profilePage(`ticketDetail/TicketDetail?id=${id}`)
