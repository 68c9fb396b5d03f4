/**
 * Values that the pages for tickets and classes store on the phone for each other. "A → B" means that page A stores the
 * value and page B reads it. Some storage keys are older than the names. They stay, since phones have values under
 * them.
 */

import type { ClassMember } from '@/apis/records/classOfficers'
import type { ElectronicTicketDetail } from '@/apis/records/electronicTickets'
import { defineStoredValue } from '@/platform/storedValue'

/** The page of an electronic ticket → the form for the person who will use the ticket. */
export const ticketToBuy = defineStoredValue<ElectronicTicketDetail>('ticketAdmin')

/** The form for invitations to a class → the page that draws the poster: the address of a file with the QR code. */
export const invitationQrCodeFile = defineStoredValue<string>('inviteQrcodeUrl')

/** The page of a student → the list of students, which marks the order of a student whose account has been deleted. */
export const deletedStudentOrderId = defineStoredValue<number>('logoutOrderId')

/** The list of class officers (students with a role, such as the monitor) → the form that changes their role. */
export const officerToEdit = defineStoredValue<ClassMember>('studentList')
