/**
 * Values that the pages for tickets and classes store on the phone for each other. Some storage keys are older than the
 * names. They stay, since phones have values under them.
 */

import type { ClassMember } from '@/apis/records/classOfficers'
import type { ElectronicTicketDetail } from '@/apis/records/electronicTickets'
import { defineStoredValue } from '@/platform/storedValue'

/** The page of an electronic ticket stores it for the form in which the user says who will use the ticket. */
export const ticketToBuy = defineStoredValue<ElectronicTicketDetail>('ticketAdmin')

/**
 * The address of a file with the QR code. The form for invitations to a class stores it for the page that draws the
 * poster.
 */
export const invitationQrCodeFile = defineStoredValue<string>('inviteQrcodeUrl')

/**
 * The order of a student whose account has been deleted. The student's page stores it, and the list of students marks
 * this order.
 */
export const deletedStudentOrderId = defineStoredValue<number>('logoutOrderId')

/**
 * A class officer is a student with a role, such as the monitor. The list of officers stores the one that the user has
 * chosen for the form that changes the role.
 */
export const officerToEdit = defineStoredValue<ClassMember>('studentList')
