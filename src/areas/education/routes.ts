import type { RouteRecordRaw } from 'vue-router'
import { anyId } from '@/helpers/query'
import { administrator, frame, page, staff, student } from '@/router/page'

export const education: RouteRecordRaw[] = [
  {
    ...frame(
      `/calendar/appointment/:id${anyId}/evaluation`,
      'calendar.appointment.evaluation',
      'route.appointmentEvaluation',
      () => import('./evaluation/AppointmentEvaluationPage.vue'),
      // Parents read the ratings beside the lesson.
      { isOpen: ({ hasChild }) => !hasChild },
    ),
    children: [
      page(
        ':categoryId',
        'calendar.appointment.evaluation.category',
        'route.appointmentEvaluation',
        () => import('./evaluation/EvaluationCategory.vue'),
      ),
    ],
  },
  {
    ...frame(
      '/student-education-progress',
      'student.education.progress',
      'route.studentEducationProgress',
      () => import('./progress/StudentEducationProgress.vue'),
      student,
    ),
    children: [
      page(
        'license/:licenseId',
        'student.education.license.progress',
        'route.studentEducationLicense',
        () => import('./progress/StudentEducationLicense.vue'),
        { parent: 'student.education.progress' },
      ),
      page(
        'license/:licenseId/insights',
        'student.education.license.insights',
        'route.studentEducationLicenseInsights',
        () => import('./insights/StudentLicenseInsights.vue'),
        { parent: 'student.education.progress' },
      ),
    ],
  },
  frame('/insights', 'insights', 'route.insights', () => import('./templates/InsightsIndex.vue'), staff),
  frame(
    '/insights/:template',
    'insights.template',
    'route.insightsTemplate',
    () => import('./templates/ViewTemplate.vue'),
    staff,
  ),
  frame(
    '/license-requirements',
    'license-requirements',
    'route.licenseRequirements',
    () => import('./requirements/LicenseRequirements.vue'),
    administrator,
  ),
]

/** Inside a student's page. */
export const studentEducation: RouteRecordRaw[] = [
  {
    ...page(
      'education',
      'students.student.education',
      'route.studentEducation',
      () => import('@/areas/students/profile/StudentEducation.vue'),
      { parent: 'students.student' },
    ),
    children: [
      page(
        `license/:licenseId${anyId}`,
        'students.student.education.license',
        'route.studentEducationLicense',
        () => import('./progress/StudentEducationLicense.vue'),
        { parent: 'students.student.education' },
      ),
      page(
        `license/:licenseId${anyId}/insights`,
        'students.student.education.license.insights',
        'route.studentEducationLicenseInsights',
        () => import('./insights/StudentLicenseInsights.vue'),
        { parent: 'students.student.education' },
      ),
    ],
  },
]
