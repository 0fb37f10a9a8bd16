/*
 * Keeps the documents of students and of the school and answers the requests to list, make,
 * upload, sign, print and delete them. All of it works on the one list that documents(school)
 * gives, where a studentId of null marks a paper for all students. Papers made here go through
 * issue, which stores text lines that are printed as a PDF on demand, while uploads carry their
 * own file. Whatever changes a student's waiting signatures must call countUnsigned afterwards,
 * because the student record holds that number as a copy. Signing by anyone but an administrator
 * needs an earlier download, which sets isPreviewed.
 */
import { addMinutes, format, parseISO } from 'date-fns'
import type { MissedAppointment, StudentDocumentRecord } from '../src/services/StudentsApi'
import {
  Refusal,
  Reply,
  add,
  find,
  forbid,
  form,
  isStaff,
  list,
  notFound,
  number,
  ofStudents,
  only,
  refuse,
  remove,
  require,
  text,
  samples,
  type Answer,
  type Answers,
  type Request,
  type Upload,
} from './answers'
import { allAppointments, idsOf } from './appointments'
import { day, german, now } from './dates'
import { notify } from './notifications'
import { addressOf, type Student } from './people'
import { euros, pdf } from './pdf'
import { lessonTypes, licenses, priceLists } from './reference-data'
import type { School } from './school'
import { storedSignatures } from './settings'

/**
 * The keys are document types and the values their titles. An upload counts as one of the required
 * papers when its type is a key here, which the cards request tests with `in`.
 */
const requiredUploads: Record<string, string> = {
  BIOMETRIC_PASSPORT_PICTURE: 'Biometrisches Passbild',
  FIRST_AID: 'Nachweis lebensrettende Sofortmaßnahmen',
  EYE_TEST_CERTIFICATE: 'Sehtest',
}

/**
 * The content is either an upload, served as it was sent, or the lines, from which a PDF is
 * printed. Neither leaves with the record: recordOf replaces them by an address or null.
 */
type StoredDocument = Omit<StudentDocumentRecord, 'studentId' | 'file' | 'canBeDeleted'> & {
  /** None for what the school gives to all its students. */
  studentId: number | null
  /** The account that uploaded it. */
  ownerId?: number
  upload?: Upload
  /** What stands in a document that the school made. */
  lines: string[]
}

/**
 * Defaults spread into each new document. The spread copies only the reference to `lines`, so
 * documents without lines of their own share this one array; replace it on a document, never push
 * to it.
 */
const blank = {
  createdAt: `${day(-12)} 10:00:00`,
  createdBy: 'Karin Petersen',
  requiresStudentSignature: false,
  isSignedByStudent: false,
  isSignedBySchool: false,
  schoolSignatureName: null as string | null,
  isPreviewed: false,
  lines: [] as string[],
}

/** Stands for the picture of a paper. */
function scan(title: string): Upload {
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="400"><rect width="600" height="400" fill="#eef"/><text x="40" y="80" font-size="24">${title}</text></svg>`
  const type = 'image/svg+xml'
  // Has the same shape as a file sent by a browser, a data URL with base64 after the comma, so
  // uploadedFiles can serve both in the same way.
  return { name: `${title}.svg`, type, url: `data:${type};base64,${Buffer.from(picture).toString('base64')}` }
}

/** Most students still owe the first-aid certificate; some have a contract to sign. Whoever begins today has none. */
const documents = samples((school): StoredDocument[] =>
  school.students
    .filter(({ educationStartedAt }) => educationStartedAt && educationStartedAt < day(0))
    .flatMap(({ id, userId, fullName, unsignedDocumentsCount }): Omit<StoredDocument, 'id'>[] => [
      ...Object.entries(requiredUploads)
        .filter(([key]) => key !== 'FIRST_AID' || id % 4 === 2)
        .map(([type, fileName]) => ({
          ...blank,
          studentId: id,
          type,
          fileName,
          downloadFileName: `${fileName} ${fullName}`,
          createdBy: fullName,
          ownerId: userId,
          upload: scan(fileName),
        })),
      {
        ...blank,
        studentId: id,
        type: 'education-contract',
        fileName: 'Ausbildungsvertrag',
        downloadFileName: `Ausbildungsvertrag ${fullName}`,
        requiresStudentSignature: unsignedDocumentsCount > 0,
        isSignedByStudent: unsignedDocumentsCount === 0,
        lines: [`Fahrschüler: ${fullName}`, 'Klasse B'],
      },
    ])
    .concat({
      ...blank,
      studentId: null,
      type: 'school-document',
      fileName: 'Merkblatt zur praktischen Prüfung',
      downloadFileName: 'Merkblatt zur praktischen Prüfung',
      lines: ['Bitte bringen Sie Ihren Ausweis mit.', 'Treffpunkt ist 15 Minuten vor Beginn am Fahrzeug.'],
    })
    .map((document, index) => ({ ...document, id: index + 1 })),
)

/**
 * Turns a stored document into what the client sees, leaving out the upload, the lines and the
 * owner. A school document takes the student id of the request's path, since it has none itself.
 * It can't be deleted through a student, not even by staff; a student's document can be deleted by
 * staff or by the account that uploaded it. Papers made by issue have no ownerId, so only staff
 * can delete those.
 */
function recordOf(document: StoredDocument, request: Request): StudentDocumentRecord {
  const { upload, lines: _, ownerId, studentId, ...record } = document
  return {
    ...record,
    studentId: studentId ?? Number(request.params.id),
    file: upload ? `${request.origin}/local/student-documents/${record.id}` : null,
    canBeDeleted: studentId !== null && (isStaff(request) || ownerId === request.user.userId),
  }
}

/**
 * School documents never match here, because null is not equal to any number; callers that want
 * them add them with isOfSchool.
 */
const documentsOf = ({ school, params }: Request) =>
  documents(school).filter(({ studentId }) => studentId === Number(params.id))

const isOfSchool = ({ studentId }: StoredDocument) => studentId === null

/**
 * Searches only the documents of the student in the path and those of the school, so the id of
 * another student's document does not lead to it.
 */
function named(request: Request) {
  const all = [...documentsOf(request), ...documents(request.school).filter(isOfSchool)]
  return find(all, request.params.documentId)
}

/**
 * Counts afresh instead of adding or subtracting one, so it is right after any change, provided it
 * runs after that change. School documents are not counted.
 */
function countUnsigned(request: Request) {
  const waiting = documentsOf(request).filter(({ requiresStudentSignature }) => requiresStudentSignature)
  find(request.school.students, request.params.id).unsignedDocumentsCount = waiting.length
}

/**
 * Serves both delete routes, the one for staff and the one for a student's own documents; the rule
 * in recordOf decides who may. The recount is needed because the deleted paper may have been
 * waiting for a signature.
 */
function destroy(request: Request) {
  if (!recordOf(named(request), request).canBeDeleted)
    throw new Refusal(403, 'Dieses Dokument können Sie nicht löschen.')
  remove(documents(request.school), request.params.documentId)
  countUnsigned(request)
}

/**
 * Ids are those of storedSignatures: 1 and 2 are the school's own, and an account has its userId
 * plus 2, so userId 5 is found under id 7. A signature that is not stored, or an id that is
 * missing, gives null, and the paper is then made unsigned.
 */
export function signatureName(school: School, id: unknown) {
  const { schoolSignatures, schoolUsersSignatures } = storedSignatures(school)
  const signature = [...schoolSignatures, ...schoolUsersSignatures].find((one) => one.id === Number(id))
  return signature?.signableName ?? null
}

/**
 * What differs between the papers that issue makes. `lines` is a function because issue looks up
 * the student and hands it over.
 */
interface Paper {
  type: string
  title: string
  lines: (student: Student) => string[]
  requiresStudentSignature?: boolean
}

/** Makes a document, keeps it and tells the student. */
function issue(request: Request, { type, title, lines, requiresStudentSignature = false }: Paper) {
  const { school, user, params, body } = request
  const student = find(school.students, params.id)
  const schoolSignatureName = signatureName(school, body.signatureId)
  // No upload is set, so the record has no file address and the paper is read through the download
  // route. The lines are fixed text from now on: a later change of name, address or price does not
  // reach them.
  const document = add(documents(school), {
    ...blank,
    studentId: student.id,
    type,
    fileName: title,
    downloadFileName: `${title} ${student.fullName}`,
    createdAt: now(),
    createdBy: user.fullName,
    requiresStudentSignature,
    isSignedBySchool: schoolSignatureName !== null,
    schoolSignatureName,
    lines: [
      `Fahrschüler: ${[student.fullName, addressOf(student)].filter(Boolean).join(', ')}`,
      '',
      ...lines(student),
      '',
      ...(schoolSignatureName ? [`Unterschrieben von ${schoolSignatureName}`] : []),
    ],
  })
  // Has to follow the add, so that a paper which needs a signature is already counted.
  countUnsigned(request)
  const news = { docTitle: title, studentName: student.fullName, requiresStudentSignature }
  notify(request, student.userId, 'StudentDocumentUploaded', news)
  return recordOf(document, request)
}

/**
 * Number() lets ids from a query, which are text, and ids from a body both match. An unknown id
 * gives undefined, which sheet refuses.
 */
const licenseNamed = ({ school }: Request, id: unknown) =>
  licenses(school).find((license) => license.id === Number(id))?.name

/**
 * Maps the amount fields of a contract row to their printed labels, in printing order. An amount
 * that is zero, null or absent gets no line: a row with basicAmountFull 350 and missed 0 prints
 * only the Grundbetrag.
 */
const amounts = {
  basicAmountFull: 'Grundbetrag',
  basicAmountPartial: 'Teilgrundbetrag',
  learningMaterialAmount: 'Lernmaterial',
  missed: 'Versäumte Fahrstunde',
}

const ofAdministrators = only(['school-administrator'], {
  'POST /students/:id/documents/contract': (request) => {
    const { school, body } = request
    const { licenses: rows, priceCategoryId } = form(body, {
      licenses: list((row) => row as Record<string, number | null>),
      priceCategoryId: number,
    })
    const priceList = priceLists(school).find(({ id }) => id === priceCategoryId)
    if (!priceList) refuse({ priceCategoryId: 'Bitte wählen Sie eine Preisliste.' })
    // A contract without a class would hold nothing but the name of the price list.
    if (!rows.length) refuse({ licenses: 'Bitte wählen Sie mindestens eine Klasse.' })
    return issue(request, {
      type: 'education-contract',
      title: 'Ausbildungsvertrag',
      requiresStudentSignature: true,
      // Each class gets a blank line, a heading and then its amounts, so two classes give two
      // blocks below the price list.
      lines: () => [
        `Preisliste: ${priceList.name}`,
        ...rows.flatMap((row) => [
          '',
          `Klasse ${licenseNamed(request, row.id)}`,
          ...Object.entries(amounts)
            .filter(([name]) => row[name])
            .map(([name, label]) => `${label}: ${euros(row[name])}`),
        ]),
      ],
    })
  },

  'POST /students/:id/documents/certificate': (request) => {
    const { forLicense, drivingLicenseNumber } = form(request.body, {
      forLicense: text,
      drivingLicenseNumber: text,
    })
    // Only B196 demands the number; for other classes it is optional and printed when sent.
    if (forLicense === 'B196' && !drivingLicenseNumber)
      refuse({ drivingLicenseNumber: 'Für B196 wird die Führerscheinnummer gebraucht.' })
    // The class becomes part of the type, as in 'student-certificate-B196', so filtering documents
    // by type tells the certificates apart.
    return issue(request, {
      type: `student-certificate-${forLicense}`,
      title: `Nachweis ${forLicense}`,
      lines: () => [
        `Die Ausbildung für ${forLicense} ist abgeschlossen.`,
        ...(drivingLicenseNumber ? [`Führerscheinnummer: ${drivingLicenseNumber}`] : []),
      ],
    })
  },
})

/** Papers that are made for the moment and not kept. */
const sheet =
  (titles: Record<string, string>): Answer =>
  (request) => {
    // The student and the class are settled first; a documentType without a title then ends in
    // notFound, so each route offers just the titles it was given. Nothing is added to the
    // documents, so there is no recount and no notification.
    const { school, params, query } = request
    const { fullName, progress } = find(school.students, params.id)
    const license = licenseNamed(request, query.licenseId)
    if (!license) refuse({ licenseId: 'Bitte wählen Sie eine Klasse.' })
    // A student without progress in this class still gets the sheet, just without the line on
    // driven lessons.
    const driven = progress.find(({ id }) => id === Number(query.licenseId))?.pivot
    const owned = list(String)(query.preOwnedLicenses).join(', ')
    const signature = signatureName(school, query.signatureId)
    return pdf(titles[String(query.documentType ?? '')] ?? notFound(), [
      `Fahrschüler: ${fullName}`,
      `Klasse: ${license}`,
      ...(owned ? [`Vorhandene Klassen: ${owned}`] : []),
      ...(driven ? [`Fahrstunden: ${driven.practiceNormalsIs} von ${driven.practiceNormalsShould}`] : []),
      ...(signature ? ['', `Unterschrieben von ${signature}`] : []),
    ])
  }

/**
 * The appointments list drops deleted ones and matches the day as the beginning of `start`, so a
 * request without a date finds nothing. Times are cut from `start` by position: 14:30 with a
 * duration of 90 gives 14:30 to 16:00.
 */
const ofStaff = only(['school-administrator', 'teacher'], {
  'DELETE /students/:id/documents/:documentId': destroy,

  'GET /students/:id/appointments': (request) =>
    allAppointments(request.school)
      .filter(
        (one) =>
          !one.deletedAt &&
          one.start.startsWith(String(request.query.date)) &&
          idsOf(one).includes(Number(request.params.id)),
      )
      .map((one): MissedAppointment => ({
        id: one.id,
        startTime: one.start.slice(11, 16),
        endTime: format(addMinutes(parseISO(one.start), one.duration), 'HH:mm'),
        license: licenseNamed(request, one.licenseId),
        lessonType: lessonTypes(request.school).find(({ id }) => id === one.lessonTypeId)?.name,
        specialType: one.specialType,
        specialName: one.specialName,
        teacherId: one.teacherId,
      })),

  'POST /students/:id/documents/apology-letter': (request) => {
    const { school, body } = request
    require(body, 'appointmentId', 'startTime', 'endTime')
    const { start } = find(allAppointments(school), body.appointmentId)
    // Compared as text, so the times must be zero-padded; equal times are refused too.
    if (String(body.endTime) <= String(body.startTime))
      refuse({ endTime: 'Das Ende muss nach dem Beginn liegen.' })
    return issue(request, {
      type: 'apology-letter',
      title: 'Entschuldigungsschreiben',
      // Only the day comes from the appointment. The times are those of the form, which may differ
      // from the appointment's own.
      lines: ({ fullName }) => [
        `${fullName} war am ${german(start)} von ${String(body.startTime)} bis ${String(body.endTime)} Uhr in der Fahrschule.`,
        'Wir bitten, das Fehlen zu entschuldigen.',
      ],
    })
  },

  'GET /students/:id/documents/education-report': sheet({ '': 'Ausbildungsnachweis' }),
  'GET /students/:id/documents/education-certificate': sheet({
    'theory-certificate': 'Bescheinigung über die theoretische Ausbildung',
    'practice-certificate': 'Bescheinigung über die praktische Ausbildung',
  }),

  'GET /cards/students/:id/documents': (request) => ({
    requiredDocuments: documentsOf(request)
      .filter(({ type }) => type in requiredUploads)
      .map(({ type }) => ({ key: type })),
  }),
})

/** What the school gives to all its students, as the office keeps it. */
const schoolRecordOf = ({ id, type, fileName, createdAt }: StoredDocument, { origin }: Request) => ({
  id,
  type,
  title: fileName,
  createdAt,
  file: `${origin}/local/student-documents/${id}`,
})

/**
 * Handles the papers with a studentId of null. Their `file` is always an address, even without an
 * upload, because uploadedFiles prints the lines of such a paper instead.
 */
const ofSchool = only(['school-administrator'], {
  'GET /school/documents': (request) =>
    documents(request.school)
      .filter(isOfSchool)
      .map((document) => schoolRecordOf(document, request)),

  'POST /school/documents': (request) => {
    const { school, user, body } = request
    require(body, 'title', 'file')
    const fileName = String(body.title)
    const document = add(documents(school), {
      ...blank,
      studentId: null,
      type: 'school-document',
      fileName,
      downloadFileName: fileName,
      createdAt: now(),
      createdBy: user.fullName,
      upload: body.file as Upload,
    })
    // Every student is told, since the one stored document shows up for all of them.
    for (const { userId } of school.students)
      notify(request, userId, 'StudentDocumentUploaded', { docTitle: fileName })
    return { ...schoolRecordOf(document, request), requestId: body.requestId }
  },

  'DELETE /school/documents/:id': ({ school, params }) => {
    // Searching only the school's documents keeps the id of a student's paper from being deleted
    // here. No recount follows, as school papers are never part of a student's count.
    const { id, type } = find(documents(school).filter(isOfSchool), params.id)
    if (type === 'CREDENTIALS') forbid('Dieses Dokument kann nicht gelöscht werden.')
    remove(documents(school), id)
  },
})

/** Bytes. */
const largestUpload = 10 * 1024 * 1024

/**
 * Joins the groups into one table, each wrapped with its own rule on who may ask. Two groups must
 * not use the same key, because the later spread would silently replace the earlier handler along
 * with its rule.
 */
export const studentDocuments: Answers = {
  ...ofAdministrators,
  ...ofSchool,
  ...ofStaff,
  ...ofStudents({
    'GET /students/:id/own-documents': (request) => {
      const student = documentsOf(request).map((document) => recordOf(document, request))
      const school = documents(request.school)
        .filter(isOfSchool)
        .map((document) => recordOf(document, request))
      // The shape depends on who asks: staff get a plain array of the student's documents, others
      // an object that also holds the school's.
      return isStaff(request) ? student : { student, school }
    },

    'POST /students/:id/own-documents': (request) => {
      const { school, user, params, body } = request
      require(body, 'title', 'file')
      const upload = body.file as Upload
      // Any image type passes, but of the application types only exactly application/pdf.
      if (!/^(image\/|application\/pdf$)/.test(upload.type))
        refuse({ file: 'Erlaubt sind nur Bilder und PDF-Dateien.' })
      // Base64 spends four characters on three bytes, hence 0.75. The limit is 10,485,760 bytes,
      // so a URL of 13,981,013 characters passes and one more is refused. The short prefix of the
      // data URL is counted as well, which makes the estimate slightly high.
      if (upload.url.length * 0.75 > largestUpload) refuse({ file: 'Die Datei ist größer als 10 MB.' })
      const student = find(school.students, params.id)
      const fileName = String(body.title)
      // The key sent becomes the type, so FIRST_AID fulfils that requirement, and without a key it
      // is OTHER. ownerId is what later lets the uploader delete the document. No recount is
      // needed, since uploads start without a signature to give.
      const document = add(documents(school), {
        ...blank,
        studentId: student.id,
        type: String(body.key ?? 'OTHER'),
        fileName,
        downloadFileName: fileName,
        createdAt: now(),
        createdBy: user.fullName,
        ownerId: user.userId,
        upload,
      })
      const news = { docTitle: fileName, studentId: student.id, studentName: student.fullName }
      // The news goes to the other side: to the student when staff upload, otherwise to the
      // school's administrators.
      const readers = isStaff(request) ? [student.userId] : school.record.administratorsUsersIds
      for (const userId of readers) notify(request, userId, 'StudentDocumentUploaded', news)
      return { ...recordOf(document, request), requestId: body.requestId }
    },

    'DELETE /students/:id/own-documents/:documentId': destroy,

    'GET /students/:id/documents': (request) => {
      // Query values are text, so signedByStudent is compared with 'false'. That value keeps only
      // papers still waiting for a signature; any other value filters nothing.
      const { type, signedByStudent } = request.query
      return documentsOf(request)
        .filter((document) => !type || document.type === type)
        .filter((document) => signedByStudent !== 'false' || document.requiresStudentSignature)
        .map((document) => recordOf(document, request))
    },

    'GET /students/:id/documents/:documentId/download': (request) => {
      const document = named(request)
      // Signing depends on this mark. A download by staff leaves it alone, so it doesn't count as
      // the student having read the paper.
      if (!isStaff(request)) document.isPreviewed = true
      return pdf(document.fileName, document.lines)
    },

    'POST /students/:id/documents/:documentId/sign': (request) => {
      const { school, user, params, body } = request
      const document = named(request)
      const isOfAge = find(school.students, params.id).is18yo
      // Teachers never sign here, and an elter account only while the student is under 18.
      if (user.type === 'teacher' || (user.type === 'elter' && isOfAge))
        throw new Refusal(403, 'Dieses Dokument unterschreibt der Fahrschüler.')
      // Also stops a second signature, because the first one clears this flag below.
      if (!document.requiresStudentSignature)
        throw new Refusal(422, 'Dieses Dokument braucht keine Unterschrift mehr.')
      if (user.type !== 'school-administrator' && !document.isPreviewed)
        throw new Refusal(422, 'Bitte lesen Sie das Dokument, bevor Sie es unterschreiben.')
      // Only the beginning of the data URL is tested. The picture itself is not kept; what remains
      // is the line with name and time.
      if (!/^data:image\/png;base64,/.test(String(body.signature)))
        refuse({ signature: 'Die Unterschrift ist nicht lesbar.' })
      document.requiresStudentSignature = false
      document.isSignedByStudent = true
      // Builds a new array instead of pushing, because the old one may be the array shared through
      // `blank`.
      document.lines = [...document.lines, `Unterschrieben von ${user.fullName} am ${german(now())}`]
      // Runs after the flag is cleared; before that, this paper would still be counted as waiting.
      countUnsigned(request)
    },
  }),
}

/** A picture can hold scripts, which would run as whoever opens it. Browsers show no PDF in a sandbox; they let its scripts do nothing. */
const picturesOnly = "default-src 'none'; img-src data:; style-src 'unsafe-inline'; sandbox"

/** Uploads are opened by their address in a window of their own, which sends no token. */
export const uploadedFiles: Answers = {
  'GET /local/student-documents/:id': ({ school, params }) => {
    const { upload, studentId, fileName, lines } = find(documents(school), params.id)
    // A school paper without an upload is printed from its lines, while a student's paper without
    // one is not found here and is read through the download route instead.
    if (!upload) return studentId === null ? pdf(fileName, lines) : notFound()
    // Base64 contains no comma, so the part after the first comma is the whole file:
    // 'data:image/png;base64,QUJD' gives the three bytes of 'QUJD'. The nosniff header keeps the
    // browser to the stated type, and all but PDFs also get the picture policy.
    return new Reply(Buffer.from(upload.url.split(',')[1]!, 'base64'), {
      'content-type': upload.type,
      'x-content-type-options': 'nosniff',
      ...(upload.type !== 'application/pdf' && { 'content-security-policy': picturesOnly }),
    })
  },
}
