import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';

// No "**" route here: what this brand does not claim goes on to the common modules.
const routes: Routes = [];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class OrnavelHkModule {}
