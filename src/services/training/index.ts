export { finishTrainingPayment, prepareTicketPayment } from './payment'
export { getTrainingProject, trainingProjects, type ProjectKey } from './projects'
export { getTicketQueryType } from './ticketQueryType'
