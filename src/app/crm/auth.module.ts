import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';

const routes: Routes = [
  { path: 'verify', loadChildren: () => import('./verify.module').then((m) => m.VerifyModule) },
  { path: 'login', loadChildren: () => import('./login/login.module').then((m) => m.LoginModule) },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AuthModule {}
