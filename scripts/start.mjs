// Builds the program and serves it together with the local driving school.
import { mustRun } from './install.mjs'

mustRun('npx', 'vite', 'build', '--logLevel', 'warn')
mustRun('npx', 'vite', 'preview')
